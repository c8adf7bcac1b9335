/*
 * Looks up texts by key in a plist file and checks which encoding comes back. The fixture writes
 * string_vn.xml into the packaged folder of a test app, and each test sets the global
 * _clientlanguage before it takes the file name. The static lookups work from that name directly,
 * while the CXmlStream object is built first and asked after a frame has run.
 */
#include "core/text/CXmlStream.h"

#include <gtest/gtest.h>

#include <fstream>

#include "core/text/Translate.h"
#include "engine/base/App.h"
#include "engine/system/Files.h"
#include "engine/test/TestApp.h"

namespace {

class CXmlStreamTest : public testing::Test {
 protected:
  CXmlStreamTest() {
    std::ofstream(m_app.packagedFolder() + "string_vn.xml")
        << "<?xml version=\"1.0\" encoding=\"UTF-8\"?><plist version=\"1.0\"><dict>"
           "<key>CLIENT_UI_PHIENBAN</key><string>Phiên bản &amp; cập nhật</string>"
           "<key>CLIENT_UI_CAP_ITEM</key><string>大侠</string></dict></plist>";
  }
  // The language is global, so the value saved at construction is put back for later tests.
  ~CXmlStreamTest() override { _clientlanguage = m_language; }

  engine::TestApp m_app;
  const int32_t m_language = _clientlanguage;
};

TEST_F(CXmlStreamTest, FindsTextsByKey) {
  _clientlanguage = 2;
  const char* file = language_mobile.c_str();
  EXPECT_STREQ(CXmlStream::GetStringByKeyFromFile(file, "CLIENT_UI_PHIENBAN"), "Phiên bản & cập nhật");
  EXPECT_STREQ(CXmlStream::GetStringByKeyFromFile_old(file, "CLIENT_UI_CAP_ITEM"), "大侠");
  EXPECT_EQ(CXmlStream::GetStringByKeyFromFile(file, "CLIENT_UI_NONE"), nullptr);
  EXPECT_EQ(CXmlStream::GetStringByKeyFromFile(file, nullptr), nullptr);
  EXPECT_EQ(CXmlStream::GetStringByKeyFromFile("none.xml", "CLIENT_UI_PHIENBAN"), nullptr);
  EXPECT_EQ(CXmlStream::GetStringByKeyFromFile(nullptr, "CLIENT_UI_PHIENBAN"), nullptr);
}

TEST_F(CXmlStreamTest, TheChineseEditionGetsGB2312) {
  _clientlanguage = 1;
  const char* file = language_mobile.c_str();
  // These four bytes are the two characters in GB2312, while the _old lookup below still returns
  // the file's UTF-8.
  EXPECT_STREQ(CXmlStream::GetStringByKeyFromFile(file, "CLIENT_UI_CAP_ITEM"), "\xB4\xF3\xCF\xC0");
  EXPECT_STREQ(CXmlStream::GetStringByKeyFromFile_old(file, "CLIENT_UI_CAP_ITEM"), "大侠");
  CXmlStream table(file);
  m_app.frame();
  for (int i = 0; i < 2; ++i) EXPECT_STREQ(table.GetStringByKey("CLIENT_UI_CAP_ITEM"), "\xB4\xF3\xCF\xC0");
}

}  // namespace
