/*
 * Keeps the stages reached and the latest problem in one shared record; reaching a stage twice
 * changes nothing, and a new problem replaces the one before.
 */
#include "app/StartProgress.h"

#include <set>

#include "engine/core/Slot.h"

namespace {
struct Progress {
    std::set<std::string> reached;
    std::string problem;
};
Slot<Progress> progress;
}  // namespace

void StartProgress::Reach(const std::string& stage) { progress->reached.insert(stage); }
bool StartProgress::HasReached(const std::string& stage) { return progress->reached.count(stage) > 0; }
void StartProgress::Stop(const std::string& problem) { progress->problem = problem; }
std::string StartProgress::Problem() { return progress->problem; }
