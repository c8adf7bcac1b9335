#pragma once
// Shared by the source files of LoginFlow.
#include <string>

namespace task {

inline constexpr char kConnect[] = "network_connect_task";
inline constexpr char kLogin[] = "delayed_login_packet";
inline constexpr char kGateway[] = "gateway_connect_task";
inline constexpr char kResume[] = "resume_login_after_update_check";
inline constexpr char kReconnect[] = "reconnect_attempt";

}  // namespace task

void logLogin(const std::string& line);
