// The engine's fonts: FreeType outline fonts and bitmap fonts.
#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "engine/backend/type/Face.h"
#include "engine/backend/type/FontSheet.h"
#include "engine/backend/type/GlyphPages.h"
#include "engine/backend/type/SystemFonts.h"
#include "engine/base/App.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/picture/Font.h"
#include "engine/system/Files.h"

namespace engine {
namespace {

constexpr int64_t kLookAgainMs = 1000;  // a missing font may come with a pack that is opened later

constexpr size_t kFallbacks = 3;
// Transparent pixels around each picture on a page, so that smoothing at its edge doesn't pick up
// a neighbor.
constexpr int kMargin = 1;

// Identifies one rendered picture. Sizes are rounded to fixed steps, so that nearly equal requests
// share it. The face counts by its address, which is unambiguous because faces stay alive as long
// as the cache is in use.
struct GlyphKey {
  const Face* face;
  uint32_t index;
  int16_t size, outline;  // in 64ths and 16ths of a pixel
  uint8_t fraction, outlineOpacity;
  Ink ink;
  bool operator==(const GlyphKey&) const = default;
};
struct GlyphHash {
  size_t operator()(const GlyphKey& key) const {
    uint64_t mixed = reinterpret_cast<uintptr_t>(key.face) >> 4;
    // The casts to uint16_t keep a negative value from spreading its sign bits over the
    // neighboring field. The shift after each multiplication brings the well-mixed high bits down
    // to the low ones.
    for (const uint64_t part :
         {uint64_t{key.index}, uint64_t(uint16_t(key.size)) << 16 | uint16_t(key.outline),
          uint64_t{key.fraction} << 16 | uint64_t{key.outlineOpacity} << 8 | uint8_t(key.ink)})
      mixed = (mixed ^ part) * 0x9E3779B97F4A7C15u, mixed ^= mixed >> 29;
    return mixed;
  }
};

class Type : public Fonts {
 public:
  Type() { FT_Init_FreeType(&m_library); }
  ~Type() override;

  Font* find(const std::string& name) override;
  Glyph solid() override;
  // Goes up whenever keep() empties the pages; glyphs fetched under an earlier number have lost
  // their place there.
  int generation() const override { return m_generation; }

  Face* fallback(size_t which);  // null: no such font is installed
  Glyph glyph(Face&, uint32_t index, const Sharpness&);

 private:
  std::unique_ptr<Font> open(const std::string& name);
  Glyph keep(const GlyphKey&, const Coverage& fill, const Coverage& border);

  FT_Library m_library = nullptr;
  SystemFonts m_system;
  // Fonts and cache keys hold plain pointers to these faces, so none is removed before the
  // destructor. The position in m_fallbacks says which fallback it is, and null marks one that was
  // tried and not found.
  std::vector<std::unique_ptr<Face>> m_faces, m_fallbacks;
  std::unordered_map<std::string, std::unique_ptr<Font>> m_fonts;
  std::unordered_map<std::string, int64_t> m_missing;  // with the time of the last lookup
  std::unordered_map<GlyphKey, Glyph, GlyphHash> m_glyphs;
  GlyphPages m_pages;
  int m_generation = 0;
};

// Looks up each letter in the named file, then in the fallback fonts.
class OutlineFont : public Font {
 public:
  // A null face makes a font of fallbacks only, measured by the first of them. Without that one
  // either, ascent and height keep the values they have in Font.
  OutlineFont(Type& type, Face* own) : m_type(type), m_own(own) {
    if (const Face* measures = own ? own : type.fallback(0)) {
      ascent = measures->ascent();
      height = measures->height();
    }
  }
  float advance(char32_t letter) override { return find(letter).advance; }
  Glyph glyph(char32_t letter, const Sharpness& sharpness) override {
    const Found& found = find(letter);
    return found.face ? m_type.glyph(*found.face, found.index, sharpness) : Glyph{};
  }

 private:
  struct Found {
    Face* face = nullptr;
    uint32_t index = 0;
    // Used when not a single face could be opened: the letter takes up half the font size and
    // draws nothing.
    float advance = 0.5f;
  };
  // The result is remembered for each letter, even when no face has it. The returned reference
  // stays valid while the map grows, since unordered_map doesn't move its elements.
  const Found& find(char32_t letter) {
    const auto known = m_letters.find(letter);
    if (known != m_letters.end()) return known->second;
    Found found;
    Face* first = nullptr;  // supplies the "missing glyph" picture
    const auto ask = [&](Face* face) {
      if (!face) return;
      if (!first) first = face;
      const uint32_t index = face->index(letter);
      if (index) found = {face, index, face->advance(index)};
    };
    ask(m_own);
    // Stops at the first face that has the letter, so later fallbacks are not even opened until a
    // letter needs them.
    for (size_t next = 0; !found.face && next < kFallbacks; ++next) ask(m_type.fallback(next));
    if (!found.face && first) found = {first, 0, first->advance(0)};
    return m_letters.emplace(letter, found).first->second;
  }

  Type& m_type;
  Face* m_own;
  std::unordered_map<char32_t, Found> m_letters;
};

// Pre-rendered glyphs, scaled to the requested size.
class SheetFont : public Font {
 public:
  // The divisions rely on readFontSheet() having made the size positive. Letters that the sheet
  // lacks go to m_others, which has no face of its own and asks the fallbacks.
  SheetFont(Type& type, FontSheet sheet, std::map<int, RefPtr<Texture>> pages)
      : m_sheet(std::move(sheet)), m_pages(std::move(pages)), m_others(type, nullptr) {
    height = m_sheet.lineHeight / m_sheet.size;
    ascent = m_sheet.base / m_sheet.size;
  }
  float advance(char32_t letter) override {
    const auto found = m_sheet.letters.find(letter);
    return found == m_sheet.letters.end() ? m_others.advance(letter) : found->second.advance / m_sheet.size;
  }
  float kerning(char32_t before, char32_t letter) override {
    if (m_sheet.kerning.empty()) return 0;
    const auto found = m_sheet.kerning.find({before, letter});
    return found == m_sheet.kerning.end() ? 0 : found->second / m_sheet.size;
  }
  Glyph glyph(char32_t letter, const Sharpness& sharpness) override {
    const auto found = m_sheet.letters.find(letter);
    if (found == m_sheet.letters.end()) {
      Sharpness other = sharpness;
      if (other.outline <= 0) {  // the letters of a sheet have a border
        // A fourteenth of the size, but at least one pixel: size 28 gets 2, size 10 gets 1.
        other.outline = std::max(1.f, other.size / 14);
        other.ink = Ink::Both;
      }
      return m_others.glyph(letter, other);
    }
    const auto& [x, y, width, tall, left, top, advance, page] = found->second;
    const auto texture = m_pages.find(page);
    // The border is part of the sheet's picture, so a request for the outline alone draws nothing;
    // the fill brings both.
    if (texture == m_pages.end() || width <= 0 || tall <= 0 || sharpness.ink == Ink::Outline) return {};
    // The sheet measures down from the top of the row, the result up from the baseline. With base
    // 26, top 4 and height 20, the lower edge is 26 - 4 - 20 = 2 above the baseline, or 1 at half
    // the sheet's size. The fraction is already in target pixels and isn't scaled.
    const float scale = sharpness.size / m_sheet.size;
    return {texture->second,
            {x, y, width, tall},
            {left * scale + sharpness.fraction, (m_sheet.base - top - tall) * scale, width * scale,
             tall * scale}};
  }

 private:
  FontSheet m_sheet;
  std::map<int, RefPtr<Texture>> m_pages;
  OutlineFont m_others;
};

// The order matters: fonts point to faces, and FT_Done_FreeType destroys any face still open, so
// the Face objects must go before it.
Type::~Type() {
  m_fonts.clear();
  m_faces.clear();
  m_fallbacks.clear();
  if (m_library) FT_Done_FreeType(m_library);
}

// The fallback fonts for Vietnamese, Chinese, and emoji and symbols. Each is opened on first use.
Face* Type::fallback(size_t which) {
  // The number of entries selects the next font, so they are opened strictly in order: asking for
  // 2 first also opens 0 and 1. A failure is stored as null, which limits the search and its log
  // line to one. `which` must be below kFallbacks, the length of kNames.
  while (m_fallbacks.size() <= which) {
    std::string path;
    switch (m_fallbacks.size()) {
      case 0:
        path = m_system.firstOf({"Roboto-Regular.ttf", "NotoSans-Regular.ttf", "DejaVuSans.ttf"});
        break;
      case 1:
        path = m_system.firstOf({"wqy-microhei.ttc", "NotoSansCJK-Regular.ttc", "wqy-zenhei.ttc"});
        break;
      default:
        path = m_system.firstOf({"Symbola_hint.ttf", "Symbola.ttf", "NotoSansSymbols2-Regular.ttf",
                                 "NotoSansSymbols-Regular-Subsetted.ttf"});
    }
    auto face = path.empty() ? nullptr : Face::open(m_library, path);
    if (!face) {
      constexpr const char* kNames[kFallbacks] = {"Vietnamese", "Chinese", "symbols"};
      logLine(LogLevel::Error, "engine", std::string("no font for ") + kNames[m_fallbacks.size()]);
    }
    m_fallbacks.push_back(std::move(face));
  }
  return m_fallbacks[which].get();
}

// The returned font belongs to m_fonts and lives until this object ends. A failed name is answered
// with null for a second before the files are tried again, and only its first failure is logged.
Font* Type::find(const std::string& name) {
  const auto known = m_fonts.find(name);
  if (known != m_fonts.end()) return known->second.get();
  const int64_t now = app().clock.steadyMs();
  const auto missing = m_missing.find(name);
  if (missing != m_missing.end() && now - missing->second < kLookAgainMs) return nullptr;
  if (auto font = open(name)) return (m_fonts[name] = std::move(font)).get();
  if (missing == m_missing.end()) logLine(LogLevel::Info, "engine", "missing font " + name);
  m_missing[name] = now;
  return nullptr;
}

std::unique_ptr<Font> Type::open(const std::string& name) {
  if (name.empty()) return std::make_unique<OutlineFont>(*this, nullptr);
  // npos + 1 wraps to 0. For "fonts/a.fnt" this is 6, so the pages are looked for under "fonts/"
  // too.
  const size_t folder = name.find_last_of("/\\") + 1;  // 0 without one
  if (name.ends_with(".fnt")) {
    const auto file = app().files.read(name);
    auto sheet = file ? readFontSheet(textOf(*file)) : std::nullopt;
    if (!sheet) return nullptr;
    std::map<int, RefPtr<Texture>> pages;
    for (const auto& [id, picture] : sheet->pages)  // a missing page would silently drop letters
      if (!(pages[id] = app().pictures.load(name.substr(0, folder) + picture))) return nullptr;
    return std::make_unique<SheetFont>(*this, std::move(*sheet), std::move(pages));
  }
  std::unique_ptr<Face> face;
  // A file that can be read but not opened as a font also leads to the search among the system's
  // fonts.
  if (auto file = app().files.read(name)) face = Face::open(m_library, std::move(*file));
  if (!face) {  // "fonts/Roboto.ttf" is Roboto-Regular.ttf on most machines
    const std::string file = name.substr(folder), stem = file.substr(0, file.rfind('.'));
    const std::string regular = stem + "-Regular.ttf";
    const std::string path = m_system.firstOf({file.c_str(), regular.c_str()});
    if (!path.empty()) face = Face::open(m_library, path);
  }
  if (!face) return nullptr;
  m_faces.push_back(std::move(face));
  // The vector may move its unique_ptrs as it grows, but the Face itself stays where it is.
  return std::make_unique<OutlineFont>(*this, m_faces.back().get());
}

// Values that don't affect the picture are set to constants in the key: the outline for a plain
// fill, the opacity unless both inks are drawn. Otherwise equal pictures would be rendered and
// stored several times.
Glyph Type::glyph(Face& face, uint32_t index, const Sharpness& sharpness) {
  const float outline = sharpness.ink == Ink::Fill ? 0 : sharpness.outline;
  const GlyphKey key{&face,
                     index,
                     static_cast<int16_t>(std::lround(sharpness.size * 64)),
                     static_cast<int16_t>(std::lround(outline * 16)),
                     static_cast<uint8_t>(std::lround(sharpness.fraction * 64)),
                     sharpness.ink == Ink::Both ? sharpness.outlineOpacity : uint8_t{255},
                     sharpness.ink};
  const auto known = m_glyphs.find(key);
  if (known != m_glyphs.end()) return known->second;
  // Renders from the rounded values, so that the picture doesn't depend on which of several close
  // requests came first: 16.005 becomes 1024 / 64 = 16.
  const float size = key.size / 64.f, fraction = key.fraction / 64.f;
  Coverage fill, border;
  if (key.ink != Ink::Outline) fill = face.shape(index, size, fraction, 0);
  // Face::shape() adds a border only for an outline above 0, so a width that was rounded to 0 is
  // raised to a sixteenth.
  if (key.ink != Ink::Fill)
    border = face.shape(index, size, fraction, std::max<int16_t>(key.outline, 1) / 16.f);
  return keep(key, fill, border);
}

// Colors the coverage, puts it on a page and remembers the glyph. With a border, the border's
// coverage sets the bounds, because it includes the letter.
Glyph Type::keep(const GlyphKey& key, const Coverage& fill, const Coverage& border) {
  const Coverage& whole = key.ink == Ink::Fill ? fill : border;
  // Blank letters such as the space are remembered as empty glyphs, so they aren't rendered again.
  if (whole.width <= 0 || whole.height <= 0) return m_glyphs[key] = {};
  const int width = whole.width + 2 * kMargin, height = whole.height + 2 * kMargin;
  const uint8_t ground = key.ink == Ink::Both ? 0 : 255;  // the background color, which smoothing mixes in
  Pixels picture{width, height, 32, true,
                 std::vector<uint8_t>(static_cast<size_t>(width) * height * 4, ground)};
  for (size_t i = 3; i < picture.rgba.size(); i += 4) picture.rgba[i] = 0;
  for (int y = 0; y < whole.height; ++y) {
    uint8_t* pixel = &picture.rgba[(static_cast<size_t>(y + kMargin) * width + kMargin) * 4];
    for (int x = 0; x < whole.width; ++x, pixel += 4) {
      const int cover = whole.cover[static_cast<size_t>(y) * whole.width + x];
      int white = 255, alpha = cover;
      if (key.ink == Ink::Both) {
        // From the border's pixels to the fill's: left grows to the right but top grows upward,
        // hence the opposite signs. With a border at left -1, top 11 and a fill at left 1, top 9,
        // border pixel (2, 2) is fill pixel (0, 0).
        const int inX = x + whole.left - fill.left, inY = y + fill.top - whole.top;
        const bool inside = inX >= 0 && inX < fill.width && inY >= 0 && inY < fill.height;
        const int letter = inside ? fill.cover[static_cast<size_t>(inY) * fill.width + inX] : 0;
        // Lays the white letter over the black border. Letter 128 on full border gives alpha 128 +
        // 127 = 255 and white 128, a middle gray; no letter on a border of opacity 128 gives black
        // with alpha 128. Dividing by alpha is needed because the color is stored unmultiplied,
        // and alpha is never below letter, so white stays within 255.
        alpha = letter + (255 - letter) * (cover * key.outlineOpacity / 255) / 255;
        white = alpha ? letter * 255 / alpha : 0;
      }
      pixel[0] = pixel[1] = pixel[2] = static_cast<uint8_t>(white);
      pixel[3] = static_cast<uint8_t>(alpha);
    }
  }
  // Glyphs hold positions on the pages, so both are emptied together. This has to happen before
  // add(), or the new picture would be lost as well.
  if (m_pages.full()) {
    m_glyphs.clear();
    m_pages.clear();
    ++m_generation;
  }
  const auto place = m_pages.add(picture);
  // The picture with its margins is larger than a page; the empty glyph keeps it from being tried
  // again.
  if (!place.texture) return m_glyphs[key] = {};
  const auto at = [](int value) { return static_cast<float>(value); };
  // Both rectangles leave out the margin. The second is relative to the pen with y up: top 9 and
  // height 12 put the lower edge at -3, below the baseline.
  return m_glyphs[key] = {place.texture,
                          {at(place.x + kMargin), at(place.y + kMargin), at(whole.width), at(whole.height)},
                          {at(whole.left), at(whole.top - whole.height), at(whole.width), at(whole.height)},
                          kMargin};
}

Glyph Type::solid() {
  // The null face sets this key apart from real letters. It needs Ink's zero value to be Fill,
  // since keep() would otherwise take its bounds from the empty border.
  const GlyphKey key{};
  const auto known = m_glyphs.find(key);
  if (known != m_glyphs.end()) return known->second;
  Glyph glyph = keep(key, {0, 0, 3, 3, std::vector<uint8_t>(9, 255)}, {});
  glyph.pixels = {glyph.pixels.x + 1, glyph.pixels.y + 1, 1, 1};  // its middle, so that no edge shows
  glyph.margin = 0;
  // Replaces the entry that keep() stored, which still covers all nine pixels.
  return m_glyphs[key] = glyph;
}

}  // namespace

std::unique_ptr<Fonts> makeFonts() { return std::make_unique<Type>(); }

}  // namespace engine
