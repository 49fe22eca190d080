#pragma once
// The short campaign's chapters as rooms of a house, and the rewards collected over time.

#include <map>

#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"

class RewardCardRow;
class RTSPlugMapItem;
class ScrollArea;
struct RTSPlugMapItemModel;

class RTSPlugMapView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    bool OnKeyBack() override;
    void SetData();
    void ShowChapter(const Ref<RTSPlugMapItemModel>& chapter);
    Vector2 PositionFor(int32_t chapter) const;  // the map's position that puts the chapter in the middle
    void MoveToNextChapter(int32_t chapter);

    Ref<ScrollArea> mScroll;
    Ref<Node> mMap;
    Ref<Node> mMask;  // shown while the map moves by itself
    std::map<int32_t, Ref<RTSPlugMapItem>> mRooms;
};

class RTSPlugRewardView : public UIAlertBody {
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowTime();
    void OnClick();

    Ref<StyledText> mTimePassed;
    Ref<Node> mRates, mNoRewardHint, mClaimButton;
    Ref<RewardCardRow> mRewards;
};
