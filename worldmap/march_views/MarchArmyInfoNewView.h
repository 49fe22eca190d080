#pragma once
// The army of a march, a row for each lord in it; and what the player's own has gathered so far.

#include "ui/alerts/UIAlertBody.h"

class MarchDetailModel;
class MarchQueueEntry;
class ResourceTileModel;

class MarchArmyInfoNewView : public UIAlertBody {
public:
    static void Open(const Ref<MarchQueueEntry>& march);

private:
    void OnBind(Binder& node) override;
    void ShowArmies(const Ref<MarchDetailModel>& detail);
    void ShowResources(const MarchQueueEntry& march);
    void ShowGathered(const ResourceTileModel& field);

    Ref<Node> mGatheringPanel, mRows, mBoostButton;
    Ref<AdvancedImage> mResourceIconImage;
    Ref<StyledText> mTotalText, mSpeedText, mAddSpeedText, mGatheredText, mBonusTitleText, mBonusTimeText;
};
