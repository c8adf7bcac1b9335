#pragma once
#include "older/world/skills/KSkill.h"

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

// Skills can name each other, and even themselves, as child or event. Such a ring ends after some levels; if
// each cast has several children, after a number of casts.
class CastLimit {
 public:
  CastLimit() {
    if (s_depth++ == 0) s_casts = 0;
    ++s_casts;
  }
  ~CastLimit() { --s_depth; }
  CastLimit(const CastLimit&) = delete;
  CastLimit& operator=(const CastLimit&) = delete;
  bool isReached() const { return s_depth > kDepth || s_casts > kCasts; }
  static constexpr int kDepth = 8, kCasts = 1000;

 private:
  static inline int s_depth = 0, s_casts = 0;  // of the launch that is under way
};
