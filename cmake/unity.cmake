# Compiles several sources as one, which is faster. Each library's sources are dealt out into 16 groups by their names,
# so that neighbors, which often use the same names inside, seldom meet. "Redefinition" in this build alone: two sources
# of a group have such a name in common. Give one of them a better name, or add it here.
set(alone
  "(scene/handlers|older/world/messages|older/world/scripts)/"  # each has a table `kHandlers` or `kRows`
  "Requests.cpp|engine/backend/image/Tga.cpp|lua4/(.*Library|Pattern).cpp"
  "gui/(hud/controls/CenterMessages|items/ZELOneKeyEquip|loading/ZELLoadingTips|popups/ZELTimerDisplayMgr).cpp"
  "gui/settings/|scene/entities/(PlayerCasting|SkillRules).cpp"
  "older/world/(items/(generator/KLibOfBPT|ItemRules|MagicDesc)|objects/KObjSet|sound/KMapMusic).cpp"
  "older/world/(player/(KPlayerSet|KPlayerTeam|KPlayerTong|ShellGuild|ShellPlayer)|skills/(MissleTemplates|SkillLines)).cpp"
  "older/windows/login/Klogin_f.cpp"
  "realm/older/OlderGuilds|services/Time|services/older/Guilds|services/older/Items|services/older/Sight"
  "services/older/Storage|services/older/Visitors")
list(JOIN alone | alone)

foreach(library engine lua4 core res net protocol older_world model render kit game login older_windows app data_makers
        realm_servers)
  get_target_property(sources ${library} SOURCES)
  foreach(source ${sources})
    file(RELATIVE_PATH name ${CMAKE_SOURCE_DIR}/src ${source})
    string(MD5 hash ${name})
    string(SUBSTRING ${hash} 0 1 group)
    if(name MATCHES "/realm/.*older/")  # the services of both games use the same names
      set(group older_${group})
    endif()
    set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${group})
    if(name MATCHES "${alone}")
      set_source_files_properties(${source} PROPERTIES SKIP_UNITY_BUILD_INCLUSION ON)
    endif()
  endforeach()
  set_target_properties(${library} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
endforeach()
