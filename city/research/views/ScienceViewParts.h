#pragma once
// Shared parts of the research screens.

#include "assets/sprites/SpriteCollectionManager.h"
#include "city/research/CommonScienceDataProvider.h"
#include "city/research/ScienceController.h"
#include "ui/ViewParts.h"

namespace ScienceViews {

inline ScienceSystem& Science() { return *Systems().Science(); }
inline CommonScienceDataProvider& Tree() { return Science().CommonDataProvider(); }

// Calls `refresh` now, and whenever a research begins or ends.
void Follow(const Callback<>& refresh, DisposableGroup& group);
// Likewise, with each second of its time and what may be done about it. So all countdowns of one research say the same.
void FollowQueue(const QueueInfo& queue, const Callback<>& refresh, DisposableGroup& group);
void ShowTimeLeft(const QueueInfo& queue, Slider& bar, StyledText& time);
// The text shows what the button will do; `useItems` is the one for using items.
void ShowSpeedUpButton(const QueueInfo& queue, StyledButton& button, const char* useItems = "108558");  // "Speed up"

// The kind of points that researches cost in a class of this type.
EnumWorldResourceType PointsOfClass(int32_t classType);

}  // namespace ScienceViews

// Shows how many points of one kind he has. Bind it over a row with an icon and a label.
class SciencePointsItem : public UIItem {
public:
    void ShowPoints(EnumWorldResourceType kind);

private:
    void OnBind(Binder& node) override;

    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mValue;
};

// The running researches, each with a bar. Bind it over a column.
class ScienceQueueStrip : public UIItem {
private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowRunning();

    Ref<Node> mItems;
    Ref<Node> mHint;  // may be missing; shown while no research runs
};
