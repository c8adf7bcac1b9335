/*
 * Tests the streams over files, memory, parts of other streams and mapped files through their
 * common calls: read, write, seek, status. The main concern is the edges: what a read returns and
 * delivers when fewer bytes are left than asked for, and what a refused call leaves behind. The
 * kinds don't agree everywhere, so their results are spelled out one by one.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "res/DataFolder.h"
#include "res/ciphers/Digest.h"
#include "res/streams/FileStream.h"
#include "res/streams/FilterStream.h"
#include "res/unused/MemMapFileStream.h"
#include "res/unused/MemStream.h"

namespace {
// The streams work directly on the string's own memory, so the string must outlive them and must
// not be resized meanwhile.
uint8_t* bytes(std::string& text) { return reinterpret_cast<uint8_t*>(text.data()); }
}  // namespace

// Does the same random steps on a file and on a string and compares them after each. The fixed
// seed makes a failing step repeatable. Counts of 1 to 40 against buffers of 0 to 64 give accesses
// that fit a buffer, cross its end or exceed it.
TEST(FileStream, BehavesLikeAStringInMemory) {
  const DataFolder data;
  std::mt19937 random(1);
  for (uint32_t bufferSize : {0u, 1u, 7u, 16u, 64u}) {
    std::string expected(50, '.');
    data.write("file", expected);
    FileStream stream("file", FileStream::ModeReadWrite, bufferSize);
    for (int step = 0; step < 3000; ++step) {
      const auto at = static_cast<uint32_t>(random() % (expected.size() + 1));
      const uint32_t count = 1 + random() % 40;
      // One step in three doesn't seek and goes on from where the last one left the stream.
      if (random() % 3) {
        ASSERT_TRUE(stream.setPosition(at));
      }
      const uint32_t from = stream.getPosition();
      ASSERT_LE(from, expected.size());
      if (random() % 2) {
        std::string text(count, static_cast<char>('a' + random() % 26));
        ASSERT_TRUE(stream._write(text.data(), count)) << step;
        // A write overwrites up to the end and then extends. With 50 bytes, 10 written at 45
        // replace 5 and leave 55.
        expected.replace(from, std::min<size_t>(count, expected.size() - from), text);
      } else {
        std::string text(count, '\0');
        const bool whole = stream._read(text.data(), count);
        const std::string there = expected.substr(from, count);
        // Unbuffered, the result of a short read is left open; only the bytes that were there are
        // compared.
        EXPECT_TRUE(!bufferSize || whole == (there.size() == count)) << step;
        ASSERT_EQ(text.substr(0, there.size()), there) << "buffer " << bufferSize << " step " << step;
        // Takes the read back, also when it ran into the end, so the next step starts from a known
        // place.
        stream.setPosition(from);
      }
      ASSERT_EQ(stream.getSize(), expected.size()) << "buffer " << bufferSize << " step " << step;
      // Starts over with 50 bytes, which keeps reads and writes near the end of the file frequent.
      if (expected.size() > 500) {
        stream.close();
        ASSERT_EQ(contentsOf("file"), "(null)") << "not below data";
        data.write("file", expected = expected.substr(0, 50));
        ASSERT_TRUE(stream.open("file", FileStream::ModeReadWrite, bufferSize));
      }
    }
    // Written bytes may still be in the buffer; closing brings them to the file before it is
    // opened again.
    stream.close();
    FileStream again("file", FileStream::ModeRead, 8192);
    EXPECT_EQ(contentsOf(&again), expected);
  }
}

TEST(FileStream, HandlesEndOfFileAndAccessModes) {
  const DataFolder data;
  data.write("file", "0123456789");
  FileStream stream("file", FileStream::ModeRead, 4);
  char buffer[20];
  // Reading nothing counts as a failure here, unlike in MemStream.
  EXPECT_FALSE(stream._read(buffer, 0));
  // Fails because two bytes are missing, but still delivers the ten that exist.
  EXPECT_FALSE(stream._read(buffer, 12));
  EXPECT_EQ(std::string(buffer, 10), "0123456789");
  EXPECT_FALSE(stream._read(buffer, 1));
  EXPECT_EQ(stream.status, Stream::StreamEOS);
  // Seeking back makes the stream usable again after its end was reached.
  EXPECT_TRUE(stream.setPosition(8));
  EXPECT_TRUE(stream._read(buffer, 2));
  EXPECT_FALSE(stream._write("x", 1));
  EXPECT_EQ(stream.status, Stream::StreamIllegalCall);

  // Another buffer size on the same object needs another buffer.
  ASSERT_TRUE(stream.open("file", FileStream::ModeRead, 4096));
  EXPECT_EQ(contentsOf(&stream), "0123456789");
  EXPECT_FALSE(stream.open("missing", FileStream::ModeRead, 4));
  EXPECT_EQ(stream.status, Stream::StreamIOError);
  EXPECT_STREQ(Stream::getStatusString(stream.status), "StreamIOError");
  EXPECT_STREQ(Stream::getStatusString(6), "Invalid Stream::Status");
}

// The stream writes straight into the string, which the second stream and the checksum below then
// see as "0123456abc".
TEST(MemStream, NeverLeavesItsBuffer) {
  std::string text = "0123456789";
  MemStream stream(10, bytes(text), true, true, false);
  char buffer[20] = {};
  EXPECT_TRUE(stream._read(buffer, 0));
  EXPECT_TRUE(stream.setPosition(7));
  EXPECT_TRUE(stream._write("abc", 3));
  // The write succeeded and filled the buffer exactly, which already sets the end status.
  EXPECT_EQ(stream.status, Stream::StreamEOS);
  EXPECT_FALSE(stream._write("x", 1));
  EXPECT_FALSE(stream.setPosition(11));
  EXPECT_EQ(stream.status, Stream::StreamUnknownError);
  EXPECT_FALSE(stream._read(buffer, 1));
  EXPECT_TRUE(stream.setPosition(5));
  // Asks for 20 where 5 are left: false, yet "56abc" is copied. The zeroed buffer ends the text.
  EXPECT_FALSE(stream._read(buffer, 20));
  EXPECT_STREQ(buffer, "56abc");

  MemStream readOnly(10, bytes(text), true, false, false);
  EXPECT_FALSE(readOnly._write("x", 1));
  EXPECT_EQ(readOnly.status, Stream::StreamIllegalCall);
  EXPECT_EQ(calculateCRCStream(&readOnly, kCrcStart), calculateCRC("0123456abc", 10, kCrcStart));
}

// Two views share one inner stream, and each must keep its own position.
TEST(ResizeFilterStream, ViewsCanBeReadAlternately) {
  std::string text = "0123456789";
  MemStream inner(10, bytes(text), true, false, false);
  ResizeFilterStream low, high;
  low.attachStream(&inner);
  high.attachStream(&inner);
  EXPECT_FALSE(low.setStreamOffset(10, 0));
  EXPECT_FALSE(low.setStreamOffset(5, 6));
  // In 32 bits 5 + 0xFFFFFFFF wraps round to 4, which would pass a plain check of the sum against
  // the size of 10.
  EXPECT_FALSE(low.setStreamOffset(5, 0xFFFFFFFF));
  // An empty view is allowed inside the stream, but is at its end at once. At offset 10, the
  // stream's end, it was refused.
  EXPECT_TRUE(low.setStreamOffset(3, 0));
  EXPECT_EQ(low.status, Stream::StreamEOS);
  ASSERT_TRUE(low.setStreamOffset(0, 5));
  ASSERT_TRUE(high.setStreamOffset(5, 5));

  char a[4] = {}, b[4] = {};
  EXPECT_TRUE(low._read(a, 3) && high._read(b, 3));
  EXPECT_EQ(std::string(a) + b, "012567");
  EXPECT_TRUE(low._read(a, 3)) << "cut short by its end";
  EXPECT_EQ(std::string(a, 2), "34");
  EXPECT_FALSE(low._read(a, 1));
  EXPECT_EQ(low.status, Stream::StreamEOS);
  EXPECT_TRUE(high._read(b, 1));
  EXPECT_EQ(b[0], '8');
  EXPECT_EQ(high.getBuffer(), bytes(text) + 5);
  // The position was 4 after reading 3 and 1. The seek to the view's end returns false, yet moves
  // there.
  EXPECT_FALSE(high.setPosition(5));
  EXPECT_EQ(high.getPosition(), 5u);
  // The views leave the inner stream's own position as they found it.
  EXPECT_EQ(inner.getPosition(), 0u);
}

// Both spellings of the path lead to the same memory. Closing one stream must not unmap it while
// the other still reads.
TEST(MemMapFileStream, OnePathOneMapping) {
  const DataFolder data;
  data.write("folder/file", "0123456789");
  data.write("empty", "");
  MemMapFileStream one("folder/file"), other("folder\\file");
  EXPECT_EQ(one.getBuffer(), other.getBuffer());
  one.close();
  EXPECT_EQ(one.getSize(), 0u);
  char buffer[20] = {};
  EXPECT_TRUE(other.setPosition(7));
  // Three of the four bytes exist; they are copied although the read fails.
  EXPECT_FALSE(other._read(buffer, 4));
  EXPECT_STREQ(buffer, "789");
  EXPECT_FALSE(other.setPosition(11));
  EXPECT_EQ(other.getPosition(), 10u);
  // An empty file can't be mapped, so opening it is an error.
  EXPECT_FALSE(one.open("empty"));
  EXPECT_EQ(one.status, Stream::StreamIOError);
}
