/*
 * Gives each event name a constant, so that sender and listener share one spelling and a mistyped
 * name fails to compile.
 */
#pragma once
// The game's named events: `app().events.emit(events::kItemUpdated)`, `node->whenEvent(…)`. None carries
// data.

namespace events {

// `inline` makes this one array for the whole program instead of a copy in each source file.
inline constexpr char kMainUserDataUpdated[] = "EVT_MAIN_USER_DATA_UPDATED";
inline constexpr char kItemUpdated[] = "EVT_ROLE_ITEM_UPDATED";
inline constexpr char kItemRemoved[] = "EVT_ROLE_ITEM_REMOVED";
inline constexpr char kSkillUpdated[] = "EVT_ROLE_SKILL_UPDATED";
inline constexpr char kStateUpdated[] = "EVT_ROLE_STATE_UPDATED";
inline constexpr char kMailUnreadChanged[] = "EVT_MAIL_UNREAD_CHANGED";
inline constexpr char kSafetyStateChanged[] = "EVT_SAFETY_STATE_CHANGED";
// The texts don't follow from the constants' names, and their prefixes differ (EVT_ or ZEL_), so
// search for both forms when tracing an event.
inline constexpr char kAccelKeyUpdated[] = "ZEL_ACCELKEY_UPDATED";
inline constexpr char kItemShortcutChanged[] = "ZEL_ITEM_SHORTCUT_CHANGED";
inline constexpr char kAutoGameStateChanged[] = "ZEL_AUTOGAME_STATE_CHANGED";
inline constexpr char kOneKeyEquipUpdated[] = "ZEL_ONEKEY_EQUIP_UPDATED";
inline constexpr char kOneKeyCastSkill[] = "ZEL_ONEKEY_CAST_SKILL";
inline constexpr char kRefreshCountryNames[] = "ZEL_REFRESH_COUNTRY_NAMES";
inline constexpr char kRefreshUnionSept[] = "ZEL_REFRESH_UNION_SEPT";  // entities rebuild their name labels

}  // namespace events
