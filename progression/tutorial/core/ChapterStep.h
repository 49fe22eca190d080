#pragma once
// What a chapter's guide wants of a view, if it leads there now.
//
//   const ChapterStep step("HeroListView");
//   if (!step.Area.empty()) ChapterStep::PointAt(*this, [=, this] { return Root()->Find(step.Area); });
//   step.Publish("HeroListViewOpen");

#include <functional>

#include "ui/core/UIObject.h"

class ChapterStep {
public:
    explicit ChapterStep(std::string_view section);

    std::string Area;      // the part to point at; empty: none
    int32_t Selectid = 0;  // the hero, plane or robot that it is about

    bool IsMeant() const { return mIsMeant; }

    int32_t AreaNumber() const;  // `Area` as the number of a list's tab
    void Publish(const std::string& message) const;
    // Starts after a moment and ends after a while. There is no hand if `target` finds nothing.
    static void PointAt(UIContainer& view, std::function<Ptr<Node>()> target);

private:
    bool mIsMeant = false;
};
