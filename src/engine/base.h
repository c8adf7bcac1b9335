#pragma once
// What code without a screen needs of the engine: texts, colors, the log, files and settings. engine/engine.h
// has all the rest, too.
#include "engine/base/App.h"
#include "engine/base/Clock.h"
#include "engine/base/Geometry.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"
#include "engine/system/Files.h"
#include "engine/system/Folders.h"
#include "engine/system/Store.h"

// The names that nearly every file uses. All others need `engine::`.
using engine::Bytes, engine::Color3B, engine::Color4B, engine::LogLevel, engine::Rect, engine::Ref,
    engine::RefPtr, engine::Size, engine::Vec2, engine::WeakPtr, engine::app, engine::make, engine::textf,
    engine::textOf, engine::cutText, engine::countLetters, engine::nextLetter, engine::appendLetter,
    engine::logLine, engine::kWhite, engine::kRed, engine::kGreen, engine::kYellow;
