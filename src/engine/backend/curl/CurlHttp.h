/*
 * Makes the Http service that runs on libcurl.
 */
#pragma once
#include <memory>

#include "engine/system/Http.h"

namespace engine {

std::unique_ptr<Http> makeHttp();

}  // namespace engine
