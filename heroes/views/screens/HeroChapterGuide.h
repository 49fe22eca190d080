#pragma once
// What a chapter's guide wants of one of the heroes' views, if it leads there now.

#include <functional>

#include "ui/core/UIObject.h"

class HeroChapterGuide {
public:
    explicit HeroChapterGuide(std::string_view section);

    std::string Area;  // empty where it wants nothing
    int32_t Selectid = 0;

    int32_t AreaNumber() const;
    void Publish(const std::string& message) const;
    // In a moment, and for a while; at the view itself when `target` finds nothing.
    static void PointAt(UIContainer& view, std::function<Ptr<Node>()> target);

private:
    bool mIsMeant = false;
};
