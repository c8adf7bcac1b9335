/*
 * Checks that an MD5 digest becomes 32 upper-case digits and that empty text yields 0 and an empty
 * result.
 */
#include "res/ciphers/DigestText.h"

#include <gtest/gtest.h>

TEST(DigestText, DigestsAreUpperCase) {
  char out[33] = "before";
  EXPECT_EQ(ZRT_StringToMD5String(out, "abc"), 1);
  EXPECT_STREQ(out, "900150983CD24FB0D6963F7D28E17F72");
  EXPECT_EQ(ZRT_StringToMD5String(out, ""), 0);
  EXPECT_STREQ(out, "");
  EXPECT_EQ(ZRT_StringToMD5String(nullptr, "abc"), 0);
}
