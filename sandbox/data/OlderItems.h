#pragma once
// The items of the older game, from tables/older_items.txt and older_attributes.txt. The realm reads them
// too.
#include <filesystem>
#include <map>
#include <string>
#include <vector>

struct OlderItem {
  struct Value {  // an attribute, with what each further level adds
    int type = 0, min = 0, max = 0, more = 0, second = 0;
  };
  struct Row {  // an attribute at one of its ten levels
    int type = 0, level = 0;
  };
  std::string id, file, name, picture, intro;
  int price = 0;
  std::vector<std::string> names;  // of the levels, from the first one on; none: they share `name`
  std::vector<Value> basic, needs;
  std::vector<Row> magic, yin;  // of gold equipment
  int genre = 0;
  int detail = 0, particular = 0;  // as the server names it
  int type = 0, subtype = 0;       // what the client then calls it
  int row = 0;                     // its number in the file; gold equipment counts from 1, as its gold id
  int stackable = 0;
  int look = 0;
  int width = 1, height = 1;  // in cells of a bag
  std::string suit;

  const std::string& nameAt(int level) const;
  bool isGold() const { return file == "GoldItem" || file == "platinaequip"; }
  bool isPlatinum() const { return file == "platinaequip"; }
  int objectRow() const;  // of tables/older_objects.txt, while it lies on the ground
};

struct OlderAttribute {
  static constexpr int kLevels = 10;
  std::string name, text;
  int type = 0;
  int step = 0;    // of a level; 0: it isn't drawn
  int slot = 0;    // 1: always active
  int drawn = -1;  // its number among those that are drawn
  std::string on;  // weapon, wear or all
  // The realm has to know what the gear gives, but only the client draws the attributes of blue pieces.
  bool isFixed() const {
    return name == "lifemax_v" || name == "manamax_v" || name == "staminamax_v" || name == "vitality_v" ||
           name == "energy_v" || name == "fastwalkrun_p";
  }
};

struct OlderItems {
  explicit OlderItems(const std::filesystem::path& tables);
  const OlderItem* find(const std::string& id) const;

  // The line of an attribute in magicattrib.txt and GoldMagic.txt, for levels 1 to 10. 0: it is never drawn.
  int line(int type, int level) const;

  std::vector<OlderItem> items;
  std::vector<OlderAttribute> attributes;
};
