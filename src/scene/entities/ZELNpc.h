#pragma once
// Every figure that the player doesn't steer: NPCs, monsters, pets and other players' characters.
#include "scene/entities/ZELEntity.h"

struct _NpcBase;

class ZELNpc : public ZELEntity {
 public:
  static constexpr uint32_t kUnknownPicture = 1028;  // of an NPC that the table doesn't have

  static ZELNpc* create();
  bool init();
  void update(float dt) override;

  bool IsMyPet() const override;
  bool isCharacter() const override { return true; }
  bool isAttackable() const override;
  bool hidesOnDeath() const override { return !hasDeathAnimation(); }
  bool shouldBlockPath() const override;
  void setEquipment(const t_MapUserSculpt&) override;
  void setRiding(bool) override;
  void refreshAnimation() override;

  // ---- Messages about this entity wait in a queue. One that is too short for its record is ignored.
  bool PushCommand(const Message&) override;
  void runLogic(long elapsedMs) override;  // executes all of them; may remove the entity from the scene
  bool HandleCommand();                    // executes the oldest; false: there is none
  bool HandleCommand(const Message&);

  // ---- The server's records
  void SetAttrib(const t_MapNpcData&);
  void SetAttrib(const t_MapNpcDataPos&);
  void AfterSetAttrib(bool resetImage, bool syncStates);
  bool ResetImage();
  bool ResetState();
  void AddPetData(const t_MapPetData&);
  void applyTypeEffect();
  void applyNpcIdEffects();

  // ---- What it is
  uint32_t npcId() const;           // the key of the NPC table; 0 for a player's character
  const _NpcBase* npcBase() const;  // null: the table has no such row
  uint32_t GetTypeID() const;       // the row's id; 0 without a row
  int GetNpcTypeItem() const;       // the row's type; -1 without a row
  uint32_t npcPicture() const { return m_npcPicture; }
  int npcLevel() const;
  bool recordHasState(uint32_t state) const;  // in the last full record, whatever came since
  bool hasQuestMark() const;                  // the record has one of the states 77 to 79
  bool IsQuestGiverLike() const;
  bool isGatherable() const;  // a herb or an ore
  bool hasPetData() const { return m_pet.has_value(); }
  int petKind() const { return m_pet ? m_pet->kind : 0; }  // 0 none, 1 horse, 2 bodyguard, 3 pet
  bool canAttackFunctionNpcAbroad() const;
  bool hasDeathAnimation() const;
  bool isDaiThan() const;  // a minister

  // Everything that decides the picture; while it stays the same, nothing is rebuilt.
  struct AnimBuildKey {
    ZELEntityAction action;
    int actionParam, direction;
    uint32_t bodyType, npcPicture, hairColor;
    bool riding, horsePet, playerCharacter, dead, spa, bike, horseFootOnRide, horseFootAsPet;
    std::array<uint32_t, 6> sculpt;
    bool operator==(const AnimBuildKey&) const = default;
  };
  AnimBuildKey makeAnimBuildKey() const;

 protected:
  ZELNpc() = default;
  template <class T, class... A>
  friend T* engine::make(A&&...);

 private:
  struct Pet {
    uint8_t kind;
    bool foreign;  // not the player's own, whoever is named as the owner
    uint32_t ownerId;
  };
  struct Commands;  // the handlers of the queued messages

  bool isHorsePet() const { return petKind() == 1; }
  bool buildNpcSprite(const FigurePose&);  // false: it has no death animation and vanishes

  t_MapNpcData m_record{};
  bool m_placed = false;  // later records walk it to their cell
  std::optional<Pet> m_pet;
  Sprite* m_typeEffect = nullptr;
  std::vector<Sprite*> m_idEffects;
  std::deque<std::vector<uint8_t>> m_commands;
  uint32_t m_npcPicture = 0;
  std::optional<AnimBuildKey> m_builtKey;
};
