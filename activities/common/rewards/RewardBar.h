#pragma once
// A bar with marks, and boxes at them. Bind it over a node of the width that you want, 148 high, or 60 without boxes:
//
//   node("mBar", mBar);                                              mBar = h148
//   std::vector<RewardBarMark> marks;
//   for (const Ref<StageModel>& stage : model.Stages)
//       marks.push_back({.Goal = stage->Target, .Icon = "event_box", .IsClaimed = stage->Received,
//                        .OnClick = {this, [this, stage] { OnBox(*stage); }}});
//   mBar->ShowMarks(model.Score, marks);

#include <optional>

#include "ui/controls/BarFill.h"
#include "ui/core/UIObject.h"

struct RewardBarMark {
    int64_t Goal = 0;
    std::string Icon;  // of the box, from a collection or downloaded; without one there is only the mark
    bool IsClaimed = false;
    Callback<> OnClick;
    std::string Text;          // in place of the goal
    std::string Amount;        // on the box
    std::optional<double> At;  // from 0 to 1. Else they stand at even distances, the last one at the end

    bool IsReached(int64_t done) const { return done >= Goal; }
    bool CanClaim(int64_t done) const { return IsReached(done) && !IsClaimed; }  // it hops and shines
};

class RewardBar : public UIItem {
public:
    // The bar rises evenly from mark to mark, unless `fill` says how full it is: see BarFill.
    void ShowMarks(int64_t done, const std::vector<RewardBarMark>& marks, std::optional<double> fill = {});
    void PlayPointChangeAnim();  // all boxes hop

private:
    void OnBind(Binder& node) override;

    Ref<Slider> mProgress;
    Ref<Node> mMarks;
};
