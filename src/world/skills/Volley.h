#pragma once
#include "world/skills/KSkill.h"

// The missiles of one cast. The shapes of a skill give the positions; each becomes a missile, or a cast of
// the skill's child skill there.
class Volley {
 public:
  struct Vector {  // of length 1024
    int x = 0, y = 0;
  };
  Volley(const KSkill& skill, const TOrdinSkillParam& who, int extra)
      : m_skill(skill), m_who(who), m_extra(extra) {}

  // `index`: the missile's number in the cast, for its delay. False: the position was skipped.
  bool launch(int x, int y, int index, int dir, const Vector* flight = nullptr);
  bool launchStraight(int x, int y, int dir, Vector flight, int targetX, int targetY);
  int count() const { return m_count; }
  bool isOver() const { return m_over; }  // nothing more can be launched

 private:
  int missile(int x, int y, int index, int dir);  // its slot; 0: none
  bool castChild(int x, int y, int index);

  const KSkill& m_skill;
  const TOrdinSkillParam& m_who;
  int m_extra;
  int m_count = 0;
  bool m_over = false;
};

// Skills can name each other, and even themselves, as child or event. Such a ring ends here.
class CastDepth {
 public:
  CastDepth() { ++s_depth; }
  ~CastDepth() { --s_depth; }
  CastDepth(const CastDepth&) = delete;
  CastDepth& operator=(const CastDepth&) = delete;
  bool isTooDeep() const { return s_depth > kMost; }
  static constexpr int kMost = 8;

 private:
  static inline int s_depth = 0;
};
