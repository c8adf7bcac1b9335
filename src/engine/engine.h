#pragma once
// All that client code needs of the engine.
#include "engine/base.h"
#include "engine/picture/Painter.h"
#include "engine/picture/Picture.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/Clip.h"
#include "engine/scene/Events.h"
#include "engine/scene/Gauge.h"
#include "engine/scene/Label.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Panel.h"
#include "engine/scene/RichText.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Shapes.h"
#include "engine/scene/Sparks.h"
#include "engine/scene/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/system/Device.h"
#include "engine/system/Http.h"
#include "engine/system/Screen.h"
#include "engine/widget/Button.h"
#include "engine/widget/CheckBox.h"
#include "engine/widget/EditBox.h"
#include "engine/widget/ScrollView.h"
#include "engine/widget/Slider.h"
#include "engine/widget/TextField.h"

namespace act = engine::act;
using engine::Action, engine::Align, engine::Animation, engine::Blend, engine::Button, engine::Canvas,
    engine::CheckBox, engine::Clip, engine::EditBox, engine::EditBoxDelegate, engine::FieldEvent,
    engine::Frame, engine::Gauge, engine::HttpReply, engine::HttpRequest, engine::Label, engine::Layer,
    engine::LayerColor, engine::Listening, engine::ListView, engine::Node, engine::Panel, engine::RichText,
    engine::Scene, engine::ScrollView, engine::Shapes, engine::Slider, engine::Sprite, engine::TextField,
    engine::TextStyle, engine::Texture, engine::Touch, engine::TouchListener, engine::TouchPhase,
    engine::Widget, engine::kAdd;
