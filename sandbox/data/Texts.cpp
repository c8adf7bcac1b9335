// String tables, loading tips, the fonts that show them, and the scrambled address.
#include <tinyxml2.h>

#include <algorithm>
#include <stdexcept>

#include "core/settings/Settings.h"
#include "engine/backend/type/SystemFonts.h"
#include "sandbox/data/Makers.h"
#include "sandbox/data/Scrambled.h"
#include "sandbox/data/TextTable.h"

namespace {

namespace fs = std::filesystem;

class Xml : public tinyxml2::XMLPrinter {
 public:
  Xml() { PushDeclaration(R"(xml version="1.0" encoding="UTF-8")"); }
  void element(const char* name, const std::string& text) {
    // PushText escapes characters such as & and <, so texts may contain them.
    OpenElement(name);
    PushText(text.c_str());
    CloseElement();
  }
};

// A plist pairs each key with the element right after it, so the two have to be written together
// and in this order.
std::string stringTable(const fs::path& table) {
  Xml xml;
  xml.OpenElement("plist");
  xml.PushAttribute("version", "1.0");
  xml.OpenElement("dict");
  readTable(table, [&](Line& line) {
    xml.element("key", line.text("key"));
    xml.element("string", line.text("text"));
  });
  xml.CloseElement();
  xml.CloseElement();
  return xml.CStr();
}

std::string coreStringTable(const fs::path& table) {
  // Nothing is escaped in this format: a tab ends the key and a line break ends the entry, so the
  // columns may contain neither.
  std::string file = "key\tvalue\r\n";
  readTable(table, [&](Line& line) { file += line.text("key") + "\t" + line.text("text") + "\r\n"; });
  return file;
}

std::string tips(const fs::path& table) {
  Xml xml;
  xml.OpenElement("loading");
  xml.PushAttribute("baseurl", "{address}/slides/mobile/");  // the realm fills in its address
  readTable(table, [&](Line& line) {
    xml.OpenElement("tip");
    // The printer writes the text out during the call, so a pointer into a temporary string is
    // enough.
    xml.PushAttribute("image", line.text("image").c_str());
    xml.PushText(line.text("text").c_str());
    xml.CloseElement();
  });
  xml.CloseElement();
  return xml.CStr();
}

}  // namespace

void addTexts(DataBundle& bundle, const fs::path& tables) {
  bundle.add("string_vn.xml", stringTable(tables / "strings.txt"));
  bundle.add("update10/stringtable_core.txt", coreStringTable(tables / "core_strings.txt"));
  bundle.add("slides/mobile/loading.xml", tips(tables / "tips.txt"));

  // Both copies of package.ini get this same text, with the address from the settings in scrambled
  // form.
  const std::string package = "[Package]\r\ndown=" + scrambled(settings().packageAddress) + "\r\n";
  bundle.add("package.ini", package);       // the client copies this one
  bundle.add("data/package.ini", package);  // and reads that one

  bundle.add("\\settings\\ver\\xfsvervq.ini",
             "[CilentVer]\r\nmobilever=1\r\nver=0.1\r\nmapRefModel=1\r\nmobilemak=" +
                 scrambled("SONG TRUC 1") + "\r\n");

  engine::SystemFonts installed;
  readTable(tables / "fonts.txt", [&](Line& line) {
    // The table names an installed font and the file name it gets in the bundle. The font's bytes
    // are copied from this machine, so a font that isn't installed stops the run instead of
    // leaving a gap.
    const std::string font = line.text("font"), path = installed.path(font);
    if (path.empty()) line.refuse(font + " isn't installed; tools/packages.txt names the packages");
    bundle.add(line.text("name"), readFile(path));
  });
}
