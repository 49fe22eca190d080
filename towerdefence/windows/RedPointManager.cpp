/*
 * Keeps a tree of on/off dots and reports each change to two event hubs. A dot is made when its
 * path is first used, together with those above it. A leaf is set from outside, and SetValue then
 * works upwards until a parent keeps its value. The dots point at one another inside mPoints,
 * which holds because a std::map doesn't move its elements and nothing here erases any.
 */
#include "towerdefence/windows/RedPointManager.h"

#include <algorithm>

#include "towerdefence/game/entry/GameLogic.h"
#include "towerdefence/game/ui/RenderAPI.h"

namespace TD {
namespace {

Slot<RedPointManager> redPoints;

bool IsRedPointPath(const std::string& path) {
    if (path.empty()) Log::Error("A red dot needs a path");
    return !path.empty();
}

}  // namespace

RedPointManager& RedPointManager::GetInstance() { return *redPoints; }

RedPointManager::RedPoint& RedPointManager::GetRedPoint(const std::string& path) {
    const auto [entry, isNew] = mPoints.try_emplace(path, RedPoint{path});
    RedPoint& point = entry->second;
    // For "/battle_right/shop" this makes "/battle_right" and then "", the root, where no slash is
    // left.
    if (const size_t slash = path.rfind('/'); isNew && slash != std::string::npos) {
        point.parent = &GetRedPoint(path.substr(0, slash));
        point.parent->children.push_back(&point);
    }
    return point;
}

bool RedPointManager::GetRedPointValue(const std::string& path) {
    return IsRedPointPath(path) && GetRedPoint(path).value;
}

void RedPointManager::SetRedPointValue(const std::string& path, bool value) {
    if (!IsRedPointPath(path)) return;
    RedPoint& point = GetRedPoint(path);
    if (!point.children.empty()) return Log::Error("A red dot with others below it can't be set: {0}", path);
    SetValue(point, value);
}

void RedPointManager::RemoveRedPoint(const std::string& path) {
    if (path.empty() || !mPoints.contains(path)) return;
    const RedPoint point = GetRedPoint(path);  // a copy, as a listener may add dots below it
    Announce(point, false);
    for (const RedPoint* child : point.children) RemoveRedPoint(child->path);
}

void RedPointManager::SetValue(RedPoint& point, bool value) {
    if (point.value == value) return;
    point.value = value;
    Announce(point, value);
    // With two children on, turning one off leaves the parent on, and the climb ends there.
    if (point.parent) SetValue(*point.parent, std::ranges::any_of(point.parent->children, &RedPoint::value));
}

void RedPointManager::Announce(const RedPoint& point, bool value) {
    GameLogic::s_Dispatcher().OnRedPointValueChange.Invoke(point.path, value);
    RenderAPI::GRenderEvent().OnRedPointValueChange.Invoke(point.path, value);
}

}  // namespace TD
