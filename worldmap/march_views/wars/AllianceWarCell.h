#pragma once
// A war's row in the list, and the band with its two sides, which its detail has too.

#include "ui/core/UIObject.h"

class AllianceWarSide;
class MassMarchTeamModel;

class AllianceWarCellUpper : public UIItem {
public:
    void SetData(const MassMarchTeamModel& war);

private:
    void OnBind(Binder& node) override;

    Ref<AllianceWarSide> mLeft, mRight;
};

class AllianceWarCell : public UIItem {
public:
    static float HeightFor(const MassMarchTeamModel& war);
    void Binding(const Ref<MassMarchTeamModel>& war);

private:
    void OnBind(Binder& node) override;
    void ShowTeams();
    void ShowProgress();
    void OnClickDetail();

    Ref<MassMarchTeamModel> mWar;
    Ref<AllianceWarCellUpper> mBand;
    Ref<Node> mAttackerBackground, mDefenderBackground, mTeams, mState, mOwnHeads, mOtherHeads;
    Ref<Node> mDetailButton, mJoinedMark;
    Ref<Slider> mProgress;
    Ref<StyledText> mOwnCount, mOtherCount, mTitle, mStatus;
};
