#pragma once
// Texts of the older windows. Tagged form: "<color=Cyan>word<color>". Encoded form: control bytes stand for
// colours, pictures and links; lengths count bytes. A text is walked in UTF-8 letters or, when most of its
// bytes don't fit that, in double-byte characters. One thread at a time.
#include <cstdint>
#include <string>

enum : uint8_t {    // first bytes of the controls
  kColorStart = 2,  // and red, green, blue
  kColorEnd = 3,
  kBorderStart = 4,  // and red, green, blue
  kBorderEnd = 5,
  kPicture = 6,  // and a 16-bit index
  kLink = 7,
  kLineBreak = 10,
};
struct EncodedColor {
  uint8_t control = 0;  // 0: none in force
  uint8_t red = 0, green = 0, blue = 0;
};

// Knows how large inline pictures are, in pixels.
class IInlinePicSink {
 public:
  virtual ~IInlinePicSink() = default;
  virtual bool GetPicSize(uint16_t index, int& width, int& height) = 0;  // false: no such picture
};
extern IInlinePicSink* g_pIInlinePicSink;
int AdviseEngine(IInlinePicSink* sink);  // 0: another one is there
int UnAdviseEngine(IInlinePicSink* sink);

// From tagged to encoded text, in place; answer the new length, never more than `length`. A NUL follows if it
// fits.
int TEncodeText(char* text, int length);
int _TEncodeText(char* text, int length);
int TEncodeText_(char* text, int length);  // GBK

// These take out, in place, and answer the new length.
uint16_t FilterTextColor(char* text, int length);  // line breaks, colour starts, pictures; ends stay
int TClearSpecialCtrlInEncodedText(char* text, int length, int code);
int TFilterEncodedText(char* text, int length);        // what no older window shows
int TRemoveCtrlInEncodedText(char* text, int length);  // and colours and pictures
int TFindSpecialCtrlInEncodedText(const char* text, int length, int start, int code);  // -1: none
void TGetEncodedTextEffectCtrls(const char* text, int length, EncodedColor& color, EncodedColor& border);

// Display lines. Line widths are in half-width cells, 0 or less: no limit. Font sizes are in pixels.
int TGetEncodedTextLineCount(const char* text, int length, int lineWidth, int& widest, int fontSize,
                             int skipLines = 0, int maxLines = 0, bool noPictureLines = false);
int TGetEncodeStringLineHeadPos(const char* text, int length, int lines, int lineWidth, int fontSize);
int TGetEncodedTextOutputLenPos(const char* text, int length, int& width, bool cutBefore, int fontSize);

// Cutting. Positions never lie inside a letter; ".." marks what was cut.
const char* TGetLimitLenString(const char* text, int length, char* out, int outSize);
const char* TGetLimitLenEncodedString(const char* text, int length, int fontSize, int lineWidth, char* out,
                                      int& outSize, int maxLines, bool flag = false);
int TSplitString(const char* text, int length, bool cutBefore);
int TSplitEncodedString(const char* text, int length, int limit, bool cutBefore);

int TIsCharacterNotAlowAtLineHead(const char* text);  // 0: may begin a line; 1: ASCII; 2: a wide letter
const char* TGetSecondVisibleCharacterThisLine(const char* text, int position, int length);
void TReplaceText(char* text, const char* find, const char* replacement);  // the buffer must hold the result
