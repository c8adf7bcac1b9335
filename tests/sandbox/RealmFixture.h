/*
 * Lays out a folder with settings and small files, then starts a realm on it, anew for each test.
 * restart() replaces the realm but keeps the folder, so what a test finds afterwards has come from
 * disk.
 */
#pragma once
// A realm on free ports, with the sample world and a few small files to serve.
#include <gtest/gtest.h>

#include <optional>

#include "engine/system/Folder.h"
#include "sandbox/realm/Realm.h"

class RealmFixture : public testing::Test {
 protected:
  RealmFixture() {
    const std::string shared = realm::readFile("../sandbox/client.ini");
    setSettings(Settings(shared));
    folder.write("data/packaged/client.ini", shared);
    folder.write("data/packaged/fonts/one.ttf", "letters");
    folder.write("data/update/data/first.pak", "0123456789");
    folder.write("data/update/second.txt", "abc");
    folder.write("data/changed/second.txt", "message digest");
    folder.write("data/web/slides/mobile/loading.xml", "<loading/>");
    realm::fs::create_directory_symlink(realm::fs::absolute("../build/data/realm"),
                                        folder.path() + "data/realm");
    restart();
  }

  void restart() {
    servers.reset();
    servers.emplace(realm::Realm::Options{folder.path() + "data", folder.path() + "home"});
  }
  std::string tell(const std::string& command) { return realm::tell(folder.path() + "home", command); }

  // Declared before servers and so destroyed after them: the realm goes down while the folder
  // object is still alive.
  engine::Folder folder;
  std::optional<realm::Realm> servers;
};
