/*
 * Declares the page, which is opened through the static Open and gets its sections once, while its
 * progress goes on changing.
 */
#pragma once
// Everything that the watchtower reveals about one approaching march.

#include "ui/bars/UIActionBarBaseView.h"

class EnemyInfoDetailGroup;
class EnemyModel;
struct EnemyInfoDetailData;

class EnemyInfoDetailView : public UIActionBarBaseView {
public:
    static void Open(const EnemyInfoDetailData& detail);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void ShowDetailInfo(const EnemyInfoDetailData& data);

    Ref<EnemyInfoDetailGroup> AddGroup(const std::string& title);
    void AddArmyInfo();
    void AddScienceInfo();
    void AddHeroInfo(const EnemyInfoDetailData& data);
    void AddAirplaneInfo(const EnemyInfoDetailData& data);

    void ShowProgress();
    void UpdateProgress();

    // UpdateProgress reads its times anew on each tick, so the countdown follows a later change of
    // the arrival in this same object.
    Ref<EnemyModel> mEnemy;
    Ref<Node> mSections;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<Slider> mProgress;
    Ref<StyledText> mProgressTime, mPlayerLevel, mNameText, mStateText, mPlaceText;
};
