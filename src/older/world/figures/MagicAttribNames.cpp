/*
 * Keeps the table that gives each magic attribute its number and the way back from a name to that
 * number. Code that holds a number can index the array directly, while magicAttributeOf serves
 * callers that hold only text. Both directions rest on the order of the array, so a name put in or
 * taken out in the middle renumbers those behind it. The lookup map is derived from the array on
 * first use, so there is no second list to keep in step.
 */
#include <string_view>
#include <unordered_map>

#include "older/world/figures/KNpcAttribModify.h"

// The number of a name is its place.
// clang-format off
const std::array<const char*, kMagicAttributes> MAGIC_ATTRIB_STRING = {
    "skill_begin", "skill_cost_v", "skill_costtype_v", "skill_mintimepercast_v", "skill_misslenum_v",
    "skill_misslesform_v", "skill_param1_v", "skill_param2_v", "skill_attackradius",
    "skill_mintimepercastonhorse_v", "skill_skillexp_v", "skill_desc", "skill_eventskilllevel", "skill_end",
    "missle_begin", "missle_movekind_v", "missle_speed_v", "missle_lifetime_v", "missle_height_v",
    "missle_damagerange_v", "missle_radius_v", "missle_missrate", "missle_hitcount", "missle_reserve3",
    "missle_reserve4", "missle_reserve5", "missle_end", "item_begin", "weapondamagemin_v",
    "weapondamagemax_v", "armordefense_v", "durability_v", "requirestr", "requiredex", "requirevit",
    "requireeng", "requirelevel", "requireseries", "requiresex", "requiremenpai", "weapondamageenhance_p",
    "armordefenseenhance_p", "requirementreduce_p", "indestructible_b", "item_nouser", "item_needskill",
    "item_needreborn", "item_needtongban", "item_needbangzhu", "item_needcity", "item_noseries",
    "item_reserve8", "item_reserve9", "item_reserve10", "item_end", "damage_begin", "attackrating_v",
    "attackrating_p", "ignoredefense_p", "physicsdamage_v", "colddamage_v", "firedamage_v",
    "lightingdamage_v", "poisondamage_v", "magicdamage_v", "physicsenhance_p", "steallife_p", "stealmana_p",
    "stealstamina_p", "knockback_p", "deadlystrike_p", "fatallystrike_p", "stun_p", "damage_reserve1",
    "damage_reserve2", "damage_reserve3", "damage_reserve4", "damage_reserve5", "damage_reserve6",
    "damage_reserve7", "addzhuabu_v", "autoattackskill", "seriesdamage_p", "damage_end", "normal_begin",
    "lifemax_v", "lifemax_p", "life_v", "lifereplenish_v", "manamax_v", "manamax_p", "mana_v",
    "manareplenish_v", "staminamax_v", "staminamax_p", "stamina_v", "staminareplenish_v", "strength_v",
    "dexterity_v", "vitality_v", "energy_v", "poisonres_p", "fireres_p", "lightingres_p", "physicsres_p",
    "coldres_p", "freezetimereduce_p", "burntimereduce_p", "poisontimereduce_p", "poisondamagereduce_v",
    "stuntimereduce_p", "fastwalkrun_p", "visionradius_p", "fasthitrecover_v", "allres_p", "attackspeed_v",
    "castspeed_v", "meleedamagereturn_v", "meleedamagereturn_p", "rangedamagereturn_v", "rangedamagereturn_p",
    "addphysicsdamage_v", "addfiredamage_v", "addcolddamage_v", "addlightingdamage_v", "addpoisondamage_v",
    "addphysicsdamage_p", "slowmissle_b", "changecamp_b", "physicsarmor_v", "coldarmor_v", "firearmor_v",
    "poisonarmor_v", "lightingarmor_v", "damagetomana_p", "lucky_v", "steallifeenhance_p",
    "stealmanaenhance_p", "stealstaminaenhance_p", "allskill_v", "metalskill_v", "woodskill_v",
    "waterskill_v", "fireskill_v", "earthskill_v", "knockbackenhance_p", "deadlystrikeenhance_p",
    "stunenhance_p", "badstatustimereduce_v", "manashield_p", "adddefense_v", "adddefense_p",
    "fatallystrikeenhance_p", "lifepotion_v", "manapotion_v", "physicsresmax_p", "coldresmax_p",
    "fireresmax_p", "lightingresmax_p", "poisonresmax_p", "allresmax_p", "coldenhance_p", "fireenhance_p",
    "lightingenhance_p", "poisonenhance_p", "magicenhance_p", "attackratingenhance_v",
    "attackratingenhance_p", "addphysicsmagic_v", "addcoldmagic_v", "addfiremagic_v", "addlightingmagic_v",
    "addpoisonmagic_v", "fatallystrikeres_p", "addskilldamage1", "addskilldamage2", "expenhance_p",
    "addskilldamage3", "addskilldamage4", "addskilldamage5", "addskilldamage6", "dynamicmagicshield_v",
    "addstealfeatureskill", "lifereplenish_p", "ignoreskill_p", "poisondamagereturn_v",
    "poisondamagereturn_p", "returnskill_p", "autoreplyskill", "mintimepercastonhorse_v", "poison2decmana_p",
    "skill_appendskill", "hide", "clearnegativestate", "returnres_p", "dec_percasttimehorse",
    "dec_percasttime", "enhance_autoskill", "enhance_life_p", "enhance_life_v", "enhance_711_auto",
    "enhance_714_auto", "enhance_717_auto", "enhance_723_miss_p", "nomagic", "skill_collideevent",
    "skill_vanishedevent", "skill_startevent", "skill_flyevent", "block_rate", "enhancehit_rate",
    "anti_block_rate", "anti_enhancehit_rate", "sorbdamage_p", "anti_poisonres_p", "anti_fireres_p",
    "anti_lightingres_p", "anti_physicsres_p", "anti_coldres_p", "not_add_pkvalue_p", "add_boss_damage",
    "five_elements_enhance_v", "five_elements_resist_v", "skill_enhance", "anti_allres_p", "add_alldamage_p",
    "auto_Revive_rate", "addphysicsmagic_p", "addcreatnpc_v", "reduceskillcd1", "reduceskillcd2",
    "reduceskillcd3", "clearallcd", "addblockrate", "walkrunshadow", "returnskill2enemy",
    "manatoskill_enhance", "add_alldamage_v", "addskilldamage7", "ignoreattacrating_v", "alljihuo_v",
    "addexp_v", "doscript_v", "me2metaldamage_p", "metal2medamage_p", "me2wooddamage_p", "wood2medamage_p",
    "me2waterdamage_p", "water2medamage_p", "me2firedamage_p", "fire2medamage_p", "me2earthdamage_p",
    "earth2medamage_p", "manareplenish_p", "fasthitrecover_p", "stuntrank_p", "sorbdamage_v", "creatstatus_v",
    "randmove", "addbaopoisondmax_p", "dupotion_v", "npcallattackSpeed_v", "eqaddskill_v", "autodeathskill",
    "autorescueskill", "staticmagicshield_p", "ignorenegativestate_p", "poisonres_yan_p", "fireres_yan_p",
    "lightingres_yan_p", "physicsres_yan_p", "coldres_yan_p", "lifemax_yan_v", "lifemax_yan_p",
    "manamax_yan_v", "manamax_yan_p", "sorbdamage_yan_p", "fastwalkrun_yan_p", "attackspeed_yan_v",
    "castspeed_yan_v", "allres_yan_p", "fasthitrecover_yan_v", "anti_physicsres_yan_p",
    "anti_poisonres_yan_p", "anti_coldres_yan_p", "anti_fireres_yan_p", "anti_lightingres_yan_p",
    "anti_allres_yan_p", "anti_sorbdamage_yan_p", "anti_hitrecover", "do_hurt_p", "skill_showevent",
    "addskillexp1", "anti_poisontimereduce_p", "anti_stuntimereduce_p", "addskilldamage8", "addskilldamage9",
    "addskilldamage10", "anti_do_hurt_p", "do_stun_p", "anti_do_stun_p", "meleedamagereturnmana_p",
    "rangedamagereturnmana_p", "lock_life", "special_point", "resume_life_p", "reset_bufftime",
    "reset_bufftime_recv", "cost_sp", "cast_when_buff_removed", "autocastskill", "normal_end",
};
// clang-format on

int magicAttributeOf(const char* name) {
  // The lambda runs once, on the first call, and later calls reuse the finished map. C++
  // guarantees that this initialization is done by one thread while others wait, and since the map
  // is const afterwards, lookups need no lock.
  static const auto numbers = [] {
    // The keys are views, not copies of the text. That works because they point at string
    // literals, which live as long as the program; names built at run time could not be stored
    // this way.
    std::unordered_map<std::string_view, int> found;
    // The index becomes the number: "skill_begin" gets 0, "skill_cost_v" 1 and "missle_begin" 14.
    // The loop covers the whole array, so each place must hold a name; a list shorter than
    // kMagicAttributes would leave null pointers at its end, and a view cannot be made from those.
    // If a name stood there twice, emplace would keep the first, lower number.
    for (size_t i = 0; i < MAGIC_ATTRIB_STRING.size(); ++i) found.emplace(MAGIC_ATTRIB_STRING[i], i);
    return found;
  }();
  // A null pointer is replaced before the key is made, since building a string_view from null is
  // undefined. The comparison is exact, so case and the odd spellings count: "auto_Revive_rate" is
  // found only with its capital R, and "lightingres_p" only without a second n.
  const auto found = numbers.find(name ? name : "");
  // Places begin at 0, so -1 cannot be mistaken for an attribute. Callers must test for it before
  // they use the result as an index into MAGIC_ATTRIB_STRING.
  return found == numbers.end() ? -1 : found->second;
}
