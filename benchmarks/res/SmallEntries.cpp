#include <numeric>

#include "Bench.h"
#include "engine/base/App.h"
#include "engine/system/Files.h"
#include "engine/test/TestApp.h"
#include "res/PakManifest.h"
#include "res/ResFile.h"
#include "res/Yardsticks.h"

static const bench::Row row{"10,000 small deflated entries, to minizip in order", 1, [] {
                              const engine::TestApp app;
                              constexpr int kFiles = 10000;
                              std::vector<std::string> names, texts;
                              for (int i = 0; i < kFiles; ++i) {
                                names.push_back("maps/town/" + std::to_string(i) + ".txt");
                                std::string text;
                                for (int line = 0; line < 20; ++line)
                                  text += "line " + std::to_string(i * line) + " of a small text\n";
                                texts.push_back(std::move(text));
                              }
                              const std::string folder = engine::app().files.writableFolder();
                              engine::app().files.makeFolder("data");
                              const std::string path = folder + "data/maps.pak";
                              writeZip(path, names, texts);
                              PakManifest::getInstance().setFromFileList({"maps.pak"}, true);

                              uint64_t ours = 0, theirs = 0;
                              const double ratio = bench::ratio(
                                  [&] {
                                    ForgetAllPacks();  // minizip opens the archive anew, too
                                    ours = 0;
                                    std::vector<uint8_t> bytes;
                                    for (const std::string& name : names) {
                                      const ResFile file(OpenResFile(name));
                                      if (!file) return;
                                      bytes.resize(file->getSize());
                                      file->_read(bytes.data(), static_cast<uint32_t>(bytes.size()));
                                      ours = std::accumulate(bytes.begin(), bytes.end(), ours);
                                    }
                                  },
                                  [&] { theirs = walkZip(path); });
                              ForgetAllPacks();
                              return ours == theirs ? ratio : 1e9;
                            }};
