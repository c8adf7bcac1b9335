#pragma once
// What stands above characters: name, life, guild, title, signs and what they say, and the numbers that rise
// from them. The world calls these for each character that a frame shows; nodes are made at the first need
// and then only moved. Main thread.
#include <array>
#include <span>
#include <string>

#include "engine/engine.h"
#include "older/world/shell/Globals.h"

class KNpc;
class KuiShowSprite;
class KuiTopchat;

class Plates {
 public:
  Plates(Node& names, Node& numbers) : m_nameLayer(names), m_numberLayer(numbers) {}
  virtual ~Plates();

  void draw(int npc);
  void drawNumber(int npc, int row, const char* text, int x, int y, float above);
  void removeNumber(int npc, int row);  // -1: all of them
  int stallAt(Vec2 at) const;           // whose stall's sign is there, on the screen; 0: nobody's

 protected:
  struct NamedState {
    size_t state;  // of NormalState
    const char* text;
  };
  struct Signs {  // sprites
    const char* gm;
    std::array<const char*, 5> advance;  // by series
    std::array<const char*, 3> stall;    // left, middle, right
  };
  enum Layer { kName, kGuild, kTitle, kStallName, kStallSign, kBubble };  // the first four are texts
  struct Plate {
    WeakPtr<Node> root;  // the others are its children; null: not there
    std::array<Label*, kStallName + 1> texts{};
    float nameWidth = 0;
    bool nameShown = true;
    Sprite *life = nullptr, *lifeGround = nullptr, *series = nullptr, *action = nullptr;
    std::array<Sprite*, 3> stall{};  // left, middle, right
    KuiShowSprite *fighting = nullptr, *cloak = nullptr, *totem = nullptr, *advance = nullptr, *gm = nullptr;
    KuiTopchat* bubble = nullptr;
    std::string lifePicture, actionPicture;
    int cloakRank = 0;  // that the sign is of
  };

  // Where the editions differ
  virtual Label* makeName(const std::string& text) const;
  // A text centered above the character. Returns its width.
  virtual float write(Plate&, Layer, const std::string& text, Color3B, float above, bool visible = true);
  virtual void erase(Plate& plate, Layer text) { drop(plate.texts[text]); }
  virtual std::span<const NamedState> namedStates() const;  // in the order of their texts
  virtual Color3B campColor(const KNpc&) const;
  virtual bool isNameShown(const KNpc&) const;
  virtual bool isCompanionGolden() const { return false; }  // in the color of its gold, if in no camp
  virtual void placePlayerLife(Plate&, const KNpc&, int height);
  virtual void placeLife(Plate&, const KNpc&, int height);
  virtual const Signs& signs() const;
  virtual bool showsRank() const { return true; }  // as the title of who has no other one
  virtual void placeFightingSign(Plate&, const KNpc&, int height);
  virtual float depth(Layer) const { return 0; }  // equal ones are drawn together

  static void setLifePicture(Plate&, const char* picture);
  static float lifeShare(const KNpc&);
  static void hideLife(Plate&);
  static bool hasGuild(const KNpc&);
  static void placeSign(Plate&, KuiShowSprite*& sign, const char* sprite, bool wanted, Vec2 at);
  template <class T>
  static void drop(T*& node) {
    if (node) node->removeFromParent();
    node = nullptr;
  }

 private:
  Plate& plateOf(int npc);
  void drawPlayer(Plate&, const KNpc&, int height);
  void drawOther(Plate&, const KNpc&, int height);
  int drawTitles(Plate&, const KNpc&, int height);  // the height above them
  void drawSigns(Plate&, const KNpc&, int height, int top);
  void drawStall(Plate&, const KNpc&, int above);
  void drawBubble(Plate&, const KNpc&, int above);
  std::string nameOf(const KNpc&) const;
  Color3B colorOfOther(const KNpc&) const;

  Node& m_nameLayer;
  Node& m_numberLayer;
  struct Numbers {
    WeakPtr<Node> root;
    std::array<Label*, 5> rows{};
  };
  std::array<Plate, kNpcSlots> m_plates;
  std::array<Numbers, kNpcSlots> m_numbers;
};

// The color of a golden monster's name.
Color3B goldColor(int goldType, int auraSkill);
