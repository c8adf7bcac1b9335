/*
 * Builds a scene that holds one line of text at its centre.
 */
#include "legacy/login/Klogin_f.h"

Scene* Klogin_f::scene() {
  Scene* const scene = make<Scene>();
  const Size size = scene->size();
  scene->add(Label::create("Phiên bản cũ chưa có ở đây.", {.size = 18}), {size.width / 2, size.height / 2});
  return scene;
}
