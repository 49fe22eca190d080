#pragma once
// How far the start-up has come, for whoever watches it: --until, and tests.

#include <string>

namespace StartProgress {

void Reach(const std::string& stage);  // one of Options::Stages
bool HasReached(const std::string& stage);
// What the player was told instead of going on.
void Stop(const std::string& problem);
std::string Problem();

}  // namespace StartProgress
