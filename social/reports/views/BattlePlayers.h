/*
 * Declares the items that show who fought in a battle report. Two of them hold a left and a right
 * ReportPlayerCard, and a card can be filled for the leader of a side or for another of its
 * players. MailBattleReportView adds both items to its sections and calls SetData right after
 * adding. Left is the reader's side, whether the reader attacked or defended.
 */
#pragma once
// Who fought: the leaders of both sides with all their troops, and two players of choice beside each other.

#include "social/reports/views/BattleComparison.h"

namespace Mail {

// A leader's head, name and place, or those of another player of the side.
class ReportPlayerCard : public UIItem {
public:
    void ShowLeader(const MailBattleReportInfoModel& report, bool isReaders);
    void ShowPlayer(const MailBattleReportInfoModel& report, bool isReaders, const MailPlayerInfo* player);
    Callback<> OnHeadClicked;

private:
    void OnBind(Binder& node) override;
    void ShowHead(const std::string& sprite, const std::string& uid, int32_t picVer);
    void ShowSmashHead(const MailUserModel& user);
    void ShowHonour(const MailBattleReportInfoModel& report, const MailBattleSide& side);
    void ShowArenaResult(const MailBattleReportInfoModel& report, bool isReaders);

    int32_t mPointId = 0, mServerId = 0;
    Ref<Node> mHead, mHonourPart;
    Ref<AdvancedImage> mDefaultHead, mAgentIcon, mSideIcon, mHonourIcon;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mName, mPlace, mHonour;
    Ref<UIHotImage> mResult;
};

class MailBattleReportPlayerInfoItem : public UIItem {
public:
    void SetData(const Ref<MailBattleReportInfoModel>& report);

private:
    void OnBind(Binder& node) override;
    void ShowLeader(bool isLeft);
    void ShowPlayerList(bool isLeft, size_t limit);

    Ref<MailBattleReportInfoModel> mReport;
    Ref<AdvancedImage> mBattleIcon;
    Ref<StyledText> mBattleKind, mBattlePlace;
    Ref<ReportPlayerCard> mLeft, mRight;
    Ref<Node> mPlayers, mLeftHeads, mRightHeads, mLeftMoreButton, mRightMoreButton, mTroops;
};

class MailBattleReportPlayerComparisonItem : public UIItem {
public:
    // Either player may be null, since the view looks them up by uid in the lists of the two
    // sides. Another choice brings a new item and not a second call, because the view empties the
    // section first.
    void SetData(const Ref<MailBattleReportInfoModel>& report, const Ref<MailPlayerInfo>& left,
                 const Ref<MailPlayerInfo>& right);

private:
    void OnBind(Binder& node) override;
    void ChoosePlayer(bool isLeft);
    void ShowDetails(bool isLeft);

    Ref<MailBattleReportInfoModel> mReport;
    Ref<MailPlayerInfo> mLeftPlayer, mRightPlayer;
    Ref<ReportPlayerCard> mLeft, mRight;
    Ref<Node> mLeftDetailButton, mRightDetailButton, mTroops;
};

}  // namespace Mail
