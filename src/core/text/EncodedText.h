#pragma once
// Texts of the older windows. Tagged form: "<color=Cyan>word<color>". Encoded form: control bytes represent
// colors, pictures and links. Lengths are in bytes. A text is read as UTF-8 or, if it is mostly invalid
// UTF-8, as double-byte characters. Not thread-safe.
#include <cstdint>
#include <string>

enum : uint8_t {    // first bytes of the controls
  kColorStart = 2,  // followed by red, green, blue
  kColorEnd = 3,
  kBorderStart = 4,  // followed by red, green, blue
  kBorderEnd = 5,
  kPicture = 6,  // followed by a 16-bit index
  kLink = 7,
  kLineBreak = 10,
};
struct EncodedColor {
  uint8_t control = 0;  // 0: none active
  uint8_t red = 0, green = 0, blue = 0;
};

// Provides the sizes of inline pictures, in pixels.
class IInlinePicSink {
 public:
  virtual ~IInlinePicSink() = default;
  virtual bool GetPicSize(uint16_t index, int& width, int& height) = 0;  // false: no such picture
};
extern IInlinePicSink* g_pIInlinePicSink;
int AdviseEngine(IInlinePicSink* sink);  // returns 0 if another sink is registered
int UnAdviseEngine(IInlinePicSink* sink);

// These convert tagged to encoded text in place and return the new length, at most `length`. A NUL is added
// if it fits.
int TEncodeText(char* text, int length);
int _TEncodeText(char* text, int length);
int TEncodeText_(char* text, int length);  // GBK

// These remove controls in place and return the new length.
uint16_t FilterTextColor(char* text, int length);  // line breaks, color starts and pictures; keeps color ends
int TClearSpecialCtrlInEncodedText(char* text, int length, int code);
int TFilterEncodedText(char* text, int length);        // whatever the older windows can't show
int TRemoveCtrlInEncodedText(char* text, int length);  // also colors and pictures
int TFindSpecialCtrlInEncodedText(const char* text, int length, int start, int code);  // -1: none
void TGetEncodedTextEffectCtrls(const char* text, int length, EncodedColor& color, EncodedColor& border);

// Display lines. Line widths are in half-width cells, 0 or less: no limit. Font sizes are in pixels.
int TGetEncodedTextLineCount(const char* text, int length, int lineWidth, int& widest, int fontSize,
                             int skipLines = 0, int maxLines = 0, bool noPictureLines = false);
int TGetEncodeStringLineHeadPos(const char* text, int length, int lines, int lineWidth, int fontSize);
int TGetEncodedTextOutputLenPos(const char* text, int length, int& width, bool cutBefore, int fontSize);

// Truncation. A text is never cut inside a letter; ".." marks the cut.
const char* TGetLimitLenString(const char* text, int length, char* out, int outSize);
const char* TGetLimitLenEncodedString(const char* text, int length, int fontSize, int lineWidth, char* out,
                                      int& outSize, int maxLines, bool flag = false);
int TSplitString(const char* text, int length, bool cutBefore);
int TSplitEncodedString(const char* text, int length, int limit, bool cutBefore);

int TIsCharacterNotAlowAtLineHead(const char* text);  // 0: may begin a line; 1: ASCII; 2: a wide letter
const char* TGetSecondVisibleCharacterThisLine(const char* text, int position, int length);
void TReplaceText(char* text, const char* find, const char* replacement);  // the buffer must hold the result
