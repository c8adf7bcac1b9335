#pragma once
// Automatic play: its switches, and the steps that heal, buff, sit down and pick up. Choosing and attacking
// targets is the main player's own automatic training. Despite its name this is no window. Main thread.
#include <map>
#include <vector>

#include "model/EventNames.h"
#include "model/autoplay/AutoPlayOptions.h"

class ZELEntity;
class ZELItem;
struct _SkillBase;

class ZELGuiAutoAttack : public AutoPlayOptions {
 public:
  struct SupportSkill {
    uint32_t id;
    bool chosen;
    std::string name;
  };
  static constexpr const char* kEventStateChanged = events::kAutoGameStateChanged;
  static constexpr const char* s_szMedicineHP[kHpMedicines] = {
      "Bổ Huyết Đan", "Hoàn Thần Đan", "Tiên Túc Đan", "Cửu Hoa Đan",
      "Hoàn Hồn Đan", "Đại Hoàn Đan",  "Tiểu Hoàn Đan"};
  static constexpr const char* s_szMedicineMP[kMpMedicines] = {
      "Thanh Tâm Lộ", "Đan Phượng Lộ", "Bách Hoa Lộ", "Thiên Tinh Lộ", "Linh Ngọc Lộ", "Định Tâm Lộ"};

  static ZELGuiAutoAttack* getInstance();

  // ---- Options

  void LoadConfig();
  void SaveConfig();
  void forgetCharacter();  // stops attacking, and drops the list of support skills
  void resume();           // a reconnect has made a new player's character
  bool isLoaded() const { return m_loaded; }
  bool OnSaveButtenCleck();  // saves and tells the player

  void SetConfig_Skill();  // adds the player's new support skills to the list
  const std::vector<SupportSkill>& supportSkills() const { return m_skills; }
  bool OnAddListSkill(int index) { return chooseSkill(index, true); }  // false: nothing changed
  bool OnDelListSkill(int index) { return chooseSkill(index, false); }

  bool centerAreaHere();  // these two return false outside the game
  bool OnAuto_SetPosSit();

  // Each inverts its option.
  bool OnBegin_AttOrigin() { return invert(auto_begin_origin); }
  bool OnBegin_AttRange();
  bool OnAutoUseMagic() { return invert(auto_use_magic); }
  bool OnAutoInTeam() { return invert(auto_in_team); }
  bool OnAuto_BuffTeam() { return invert(auto_buff_team); }
  bool OnAutoPicUp() { return invertPickup(auto_picup); }
  bool OnAuto_Nhat_trang() { return invertPickup(pickupFilters[PickupFilter::White]); }
  bool OnAuto_Nhat_xanh() { return invertPickup(pickupFilters[PickupFilter::Blue]); }
  bool OnAuto_Nhat_xanhla() { return invertPickup(pickupFilters[PickupFilter::Green]); }
  bool OnAuto_Nhat_vang() { return invertPickup(pickupFilters[PickupFilter::Gold]); }
  bool OnAuto_Nhat_nhiemvu() { return invertPickup(pickupFilters[PickupFilter::Quest]); }
  bool OnAuto_Nhat_nguyenlieu() { return invertPickup(pickupFilters[PickupFilter::Material]); }
  bool OnAuto_Nhat_mattich() { return invertPickup(pickupFilters[PickupFilter::SecretBook]); }
  bool OnAuto_Nhat_thuoc() { return invertPickup(pickupFilters[PickupFilter::Medicine]); }
  bool OnfProtection_HP() { return invert(auto_prot_hp); }
  bool OnfProtection_MP() { return invert(auto_prot_mp); }
  bool OnBegin_DS_Aid() { return invert(auto_ds_aid); }
  bool OnAuto_DS_Resume() { return invert(auto_ds_resume); }

  // ---- Starting and stopping. The character fights by itself while both switches are on; neither is saved.

  bool isPlaying() const { return m_playing; }
  bool isAttacking() const { return m_attacking; }
  // There was something to pick up within the last second.
  bool isCollecting() const { return m_collecting; }
  bool OnBegin_State();                          // inverts the play switch
  bool OnBegin_Attack();                         // inverts the attack switch
  void pauseFighting();                          // while the player follows somebody
  void fightOn();                                // if it was paused
  bool OnOffAutoAttackSummon();                  // the HUD's button
  void OnBegin(bool on);                         // only sets both switches, and emits `kEventStateChanged`
  void OnOffAutoAttack(bool on, uint16_t kind);  // leaves the switches; `kind` chooses the line for stopping

  // ---- Steps of the main player's update. Each returns whether it acted.

  bool runBeforeAttack();                       // true: the character must not attack in this frame
  void runAfterAttack(float dt, bool mayWalk);  // `mayWalk`: nothing else leads the character at the moment

  void OnRender_AutoAtt(float dt);
  void OnProtection_Life();
  bool OnUseItem_forAutoAttack(uint32_t baseId, bool fallback);  // `fallback`: a similar medicine will do
  bool AutoAddMP(uint32_t cost);
  bool OnIsGoaway();
  bool OnAuto_GotoSitdown();
  bool OnAuto_Sitdown();
  bool RunAutoWorkSkill();
  bool RunAutoPickup();
  bool IsItemMatchShorthand(const ZELItem*) const;

  stAutoGameConfig gAutoGameConfig;
  // These are kept here because they outlast a reconnect, unlike the character.
  uint32_t m_autoTrainSkill = 0;          // 0: the first fitting hot key
  std::optional<uint32_t> m_pausedSkill;  // the same, of a fight that is paused

  // Nothing calls these.
  void enableAutoGame(bool on);
  bool OnBegin_AttRange_Setup() const { return auto_begin_range; }
  bool OnfProtection_HP_20have() { return invert(auto_prot_hp_20); }
  bool OnfProtection_MP_20have() { return invert(auto_prot_mp_20); }
  bool OnAuto_DS_TeamerResurrection() { return invert(auto_ds_resurrect); }
  bool OnAuto_DS_Stealth() { return invert(auto_ds_stealth); }

 private:
  static bool invert(bool& option);
  bool storeOwnCell(int& x, int& y, std::string& map);
  bool invertPickup(bool& option);
  void publishPickupOptions();
  bool chooseSkill(int index, bool chosen);
  uint32_t chooseReceiver(const _SkillBase& skill, const std::vector<uint32_t>& states) const;

  bool m_playing = false, m_attacking = false, m_loaded = false;
  std::vector<SupportSkill> m_skills;
  std::map<std::pair<uint32_t, uint32_t>, int64_t> m_supportTurnsMs;  // the last ones, by skill and temp id
  std::map<uint32_t, int> m_vainPickups;  // tries without effect, by the thing's temp id
  bool m_isBagFull = false;
  size_t m_itemsInBag = 0;  // when they were counted
  bool m_mayWalk = true, m_collecting = false;
  float m_areaSeconds = 0, m_idleSeconds = 0, m_sitCheckSeconds = 0;
  int64_t m_nextMedicineMs = 0, m_nextPickupMs = 0, m_nextSupportMs = 0;  // steady clock
};
