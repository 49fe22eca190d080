#pragma once
// The alert before a rally is called: how long it gathers, and whether it is a strong one.

#include "ui/alerts/UIAlertBody.h"

class BaseTileModel;

class AllianceMassTeamView : public UIAlertBody {
public:
    static void Open(const Ref<BaseTileModel>& targetTile);

private:
    void OnBind(Binder& node) override;
    void SetTarget(const Ref<BaseTileModel>& targetTile);
    void ShowStrongRally();
    int32_t GetRallyTimeByOrder(int32_t order) const;  // minutes; from 1
    void OnClickWaitingTime(int index);
    void RallyAtARaindrop(int32_t order);

    Ref<BaseTileModel> mTargetTile;
    RefList<StyledButton> mWaitingTimeButtons;
    Ref<Node> mStrongRallyPanel, mStrongRallyChoice, mNeedsResearchText;
    Ref<StyledText> mStrongRalliesLeftText;
    Ref<StyledToggleButton> mStrongToggle;
};
