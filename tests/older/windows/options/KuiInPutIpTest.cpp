/*
 * Types the same mixed-case address into each of two fields and checks what the confirm key hands
 * back.
 */
#include "older/windows/unused/KuiInPutIp.h"

#include "older/windows/OlderWindowTest.h"

namespace {

TEST_F(OlderWindowTest, TheUpperAddressIsWrittenInCapitalsTheLowerOneInSmallLetters) {
  const struct {
    const char *field, *typed, *address;
  } cases[] = {{"upper", "Play.Example:80", "PLAY.EXAMPLE:80"},
               {"lower", "Play.Example:80", "play.example:80"}};
  for (const char* picture : {"temp/inputip.png", "temp/ok.png", "temp/c.png"})
    app().pictures.add(picture, {40, 20, 32, true, std::vector<uint8_t>(40 * 20 * 4)});
  for (const auto& c : cases) {
    std::string address;
    KuiInPutIp* box = nullptr;
    // The callback holds box by reference because create has not returned yet at this point; it
    // reads the address only when the kOk button reports.
    show(box = KuiInPutIp::create([&](Node* button) {
           if (button->tag() == KuiInPutIp::kOk) address = box->address();
         }));
    dynamic_cast<TextField*>(find(c.field))->enterText(c.typed);
    EXPECT_TRUE(tap("confirm"));
    EXPECT_EQ(address, c.address);
  }
}

}  // namespace
