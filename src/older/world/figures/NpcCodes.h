#pragma once
// The numbers of characters and monsters that records, tables and the server use.

namespace NpcKind {  // m_Kind
inline constexpr int kMonster = 0, kPlayer = 1, kCompanion = 2, kDialog = 3, kShow = 4, kShow2 = 5;
}

namespace Doing {  // m_Doing: what a character does
inline constexpr int kNone = 0, kStand = 1, kWalk = 2, kRun = 3, kJump = 4, kMagic = 6, kAttack = 7, kSit = 8,
                     kHurt = 9, kDeath = 10, kIdle = 12, kBlurAttack = 14, kThiefSkill = 15, kRunAttack = 18,
                     kManyAttack = 19, kJumpAttack = 20, kRevive = 21, kDrag = 25;
}

namespace Motion {  // m_Action: the animation that shows it
inline constexpr int kFightStand = 0, kStand = 1, kStand2 = 2, kFightWalk = 3, kWalk = 4, kFightRun = 5,
                     kRun = 6, kHurt = 7, kDeath = 8, kAttack = 9, kAttack2 = 10, kCast = 11, kSit = 12,
                     kJump = 13, kCount = 14;
}

// A command and its parameters: a point on the map, or for a skill -1 and the target's slot.
enum class NPCCMD : int {
  None = 0,
  Stand = 1,
  Walk = 2,
  Run = 3,
  Jump = 4,
  Skill = 5,  // skill, x, y
  Sit = 8,
  Hurt = 9,  // frames, x, y
  Death = 10,
  StopAI = 11,
  Idle = 12,
  Teleport = 17,
  Revive = 21,  // stands up again with a flash of light
};

enum class NPCATTRIB : int { Mana = 0, Stamina = 1, Life = 2 };  // what a skill costs

namespace Relation {  // one bit each, so that they combine to a mask
inline constexpr int kNone = 1, kSelf = 2, kAlly = 4, kEnemy = 8, kDialog = 16, kAll = 31;
}

namespace PkMode {  // m_PKFlag: how far a character fights with other players
inline constexpr int kPeace = 0, kFight = 1, kKill = 2, kGroups = 3;
}

enum class Element : int { Fire, Cold, Poison, Lighting, Physics, Count };  // the order of resistances

namespace NormalState {  // m_NormalState
inline constexpr int kPoison = 0, kFreeze = 1, kBurn = 2, kConfusion = 3, kStun = 4, kLifePotion = 5,
                     kManaPotion = 6, kHidden = 9, kPoisonDrainsMana = 11, kExperience = 12, kScript = 13,
                     kFear = 14, kPhysicsArmor = 16, kColdArmor = 17, kLightingArmor = 18, kPoisonArmor = 19,
                     kFireArmor = 20, kManaShield = 21, kReturnSkill = 22, kDeathSkill = 23, kCount = 26;
}

namespace ShownState {  // m_ShownState: the color that a state gives to a body
inline constexpr int kPlain = 0, kFrozen = 1, kStunned = 2, kPoisoned = 3, kBurning = 4, kConfused = 5,
                     kHidden = 6;
}
