/*
 * Measures Label::setText in two cases: the text a label already has, and a text new to it. Each
 * is divided by a plain loop over the same strings, the least work that could give the answer:
 * comparing them, or adding up letter widths from a map. Labels and strings are made outside the
 * timed parts, and the loops leave their results in `seen`.
 */
#include <algorithm>
#include <string>
#include <unordered_map>
#include <vector>

#include "Bench.h"
#include "engine/engine.h"
#include "engine/test/TestApp.h"

using namespace engine;

namespace {

constexpr const char* kWords[] = {"Đại Hiệp ", "Núi Mây ", "Kiếm khách ", "Trường Giang ", "Nguyễn Ánh "};

// Always a new text, made of the same letters.
std::string newText(int number) {
  // newText(7) takes word 7 % 5 = 2, the number, and word 7 / 5 % 5 = 1: "Kiếm khách 7 Núi Mây cấp
  // 45". Different numbers give different texts; a negative one would index outside kWords.
  return kWords[number % 5] + std::to_string(number) + " " + kWords[number / 5 % 5] + "cấp 45";
}

// Writes to a volatile must happen, so the compiler can't drop a loop whose result nobody reads.
volatile float seen = 0;

const bench::Row sameText{"1,000 setText with the text they have", 3, [] {
                            // Declared before the labels and therefore destroyed after them.
                            const TestApp test;
                            std::vector<std::string> texts;
                            std::vector<RefPtr<Label>> labels;
                            for (int i = 0; i < 1000; ++i) {
                              texts.push_back(newText(i));
                              labels.emplace_back(Label::create(texts.back()));
                            }
                            // Separate strings, so that the yardstick reads two buffers for each
                            // comparison and not one buffer twice.
                            const std::vector<std::string> copies = texts;
                            return bench::ratio(
                                [&] {
                                  // 100 rounds over 1,000 labels make 100,000 calls in one timing,
                                  // enough to stand out from the clock's own cost.
                                  for (int round = 0; round < 100; ++round)
                                    for (size_t i = 0; i < labels.size(); ++i) labels[i]->setText(texts[i]);
                                },
                                [&] {
                                  size_t same = 0;
                                  for (int round = 0; round < 100; ++round)
                                    for (size_t i = 0; i < copies.size(); ++i) same += copies[i] == texts[i];
                                  seen = static_cast<float>(same);
                                });
                          }};

const bench::Row newTexts{"500 outlined labels with new texts from known letters, measured", 8, [] {
                            const TestApp test;
                            std::vector<RefPtr<Label>> labels;
                            // Numbers 0 to 499 contain all ten digits and all the words, so the
                            // later texts bring no letter that these labels haven't shown.
                            for (int i = 0; i < 500; ++i)
                              labels.emplace_back(Label::create(newText(i), {.size = 20, .outline = 1}));
                            std::unordered_map<char32_t, float> known;
                            for (int i = 0; i < 500; ++i) {
                              const std::string text = newText(i);
                              // nextLetter shortens `rest` by the letter it returns; the loop ends
                              // at its 0.
                              for (std::string_view rest = text; const char32_t letter = nextLetter(rest);)
                                known[letter] = 10;
                            }
                            int number = 0;
                            std::vector<std::string> texts(500);
                            const auto renew = [&] {
                              // The count goes on through all rounds, from 1 to 10,000, so no text
                              // comes twice and label i, made with number i, starts with i + 1.
                              for (auto& text : texts) text = newText(++number);
                            };
                            double own = 1e9, other = 1e9;
                            // bench::ratio can't be used here: it has no untimed step between
                            // rounds, and a repeated text would measure the case of the row above.
                            // So each round renews the texts, times both loops once, and the
                            // minimum is kept here.
                            for (int round = 0; round < 20; ++round) {
                              renew();
                              own = std::min(own, bench::fastest(
                                                      [&] {
                                                        float width = 0;
                                                        for (size_t i = 0; i < labels.size(); ++i) {
                                                          labels[i]->setText(texts[i]);
                                                          // Asking for the size makes the width of the new
                                                          // text part of the timed work.
                                                          width += labels[i]->size().width;
                                                        }
                                                        seen = width;
                                                      },
                                                      1));
                              other = std::min(other, bench::fastest(
                                                          [&] {
                                                            float width = 0;
                                                            // The lookup goes unchecked, which holds because
                                                            // `known` was filled from texts with the same words
                                                            // and all digits.
                                                            for (const auto& text : texts)
                                                              for (std::string_view rest = text;
                                                                   const char32_t letter = nextLetter(rest);)
                                                                width += known.find(letter)->second;
                                                            seen = width;
                                                          },
                                                          1));
                            }
                            return own / other;
                          }};

}  // namespace
