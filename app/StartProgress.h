#pragma once
// The progress of the start-up, for --until and tests.

#include <string>

namespace StartProgress {

void Reach(const std::string& stage);  // one of Options::Stages
bool HasReached(const std::string& stage);
// Reports the problem that the player was shown when the start-up stopped.
void Stop(const std::string& problem);
std::string Problem();

}  // namespace StartProgress
