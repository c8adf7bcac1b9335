#pragma once
#include "core/Global.h"
#include "core/script/KScriptList.h"

extern Global<KScriptList> g_StoryScriptList;  // the running story scripts; `Activate` runs a step of each
