#pragma once
// Red dots in a tree of paths: "/battle_right/shop". A dot is on while any below it is. Both event hubs report changes.

#include <map>
#include <string>
#include <vector>

namespace TD {

class RedPointManager {
public:
    static RedPointManager& GetInstance();

    bool GetRedPointValue(const std::string& path);
    void SetRedPointValue(const std::string& path, bool value);  // of a leaf
    // Reports it and those below it as off, though they keep their values. Nobody calls it yet.
    void RemoveRedPoint(const std::string& path);

private:
    struct RedPoint {
        std::string path;
        bool value = false;
        RedPoint* parent = nullptr;
        std::vector<RedPoint*> children;
    };
    RedPoint& GetRedPoint(const std::string& path);
    static void SetValue(RedPoint& point, bool value);
    static void Announce(const RedPoint& point, bool value);

    std::map<std::string, RedPoint> mPoints;
};

}  // namespace TD
