/*
 * Gives the guide's pages their common row look and labels, and reads numbers and translated texts
 * from the settings files.
 */
#include "older/windows/guide/GuidePage.h"

#include "core/text/Translate.h"
#include "older/world/shell/ClientValues.h"

Color4B GuidePage::rowColor() {
  // Transparent when the row's picture can be had; otherwise the plain color stands in for it.
  return app().pictures.picture(kRowPicture) ? Color4B{0, 0, 0, 0} : kPlainRow;
}

void GuidePage::addRowPicture(engine::Widget& row) {
  Sprite* const ground = row.add(Sprite::create(kRowPicture), {}, -1);
  ground->setAnchor({});
  ground->setSlices(true);
  ground->setSize(row.size());
  // `ground` is a child of the row whose handler holds it. Phases other than these two, such as
  // the end of the touch, put the usual picture back.
  row.whenTouched([ground](TouchPhase phase, const Touch&) {
    ground->setPicture(phase == TouchPhase::Began || phase == TouchPhase::Moved ? kPressedRow : kRowPicture);
  });
}

engine::TextStyle GuidePage::style(float size, engine::Color3B color) {
  return {.size = size, .color = color, .font = _language_FontPath};
}

Label* GuidePage::write(const std::string& text, Vec2 at, float size, engine::Color3B color, float across) {
  Label* const label = add(Label::create(text, style(size, color)), at, 1);
  label->setAnchor({across, 0.5f});
  return label;
}

std::string guideText(const KIniFile& file, const std::string& section, const char* key) {
  const char* const found = file.FindValue(section.c_str(), key);
  return translate(found ? found : "");
}

int guideNumber(const KIniFile& file, const std::string& section, const char* key, int absent) {
  // Holds the default even if GetInteger writes nothing.
  int found = absent;
  file.GetInteger(section.c_str(), key, absent, &found);
  return found;
}
