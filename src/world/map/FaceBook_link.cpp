/*
 * Forgets the stored route on `reSet`, whatever the argument is.
 */
#include "world/map/FaceBook_link.h"

FaceBook_link::FaceBook_link() = default;
FaceBook_link::~FaceBook_link() = default;

void FaceBook_link::reSet(bool) { m_route.clear(); }
