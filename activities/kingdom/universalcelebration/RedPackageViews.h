#pragma once
// A red packet from the chat: the window that opens it, and the list of who got how much.

#include "activities/kingdom/universalcelebration/ActivityUniversalCelebration.h"
#include "ui/alerts/UIAlertBody.h"

class RewardCardRow;

namespace UniversalCelebration {

struct RedPackageRankModel {
    void ParseFrom(const SFSObject& data);

    std::string Name, Uid, pic, abbr;
    int32_t PicVer = 0;
    int64_t Time = 0;  // seconds
    bool IsLucky = false;
    ItemPresenterInfoList Rwd;
};

struct RedPackageModel {
    void ParseFrom(const SFSObject& data);
    bool IsFirstReceive() const { return State == Received && !Rwd.empty(); }

    enum { Expired = 0, Empty = 1, Received = 2, Seen = 3 };  // the last one: he had opened it before
    int32_t State = 0;
    ItemPresenterInfoList Rwd;  // what he got now
    std::vector<RedPackageRankModel> Ranks;
    int32_t ConfigRedPackageCount = 0;                 // shares
    int32_t ReceivedRwdCount = 0, ConfigRwdCount = 0;  // items: taken, and in all
    int32_t SpendTime = 0;                             // seconds until all was taken; 0: something is left
    std::string RwdName;
};

class RedPackageView : public UIAlertBody {
public:
    static void Open(const Ref<Chat::IMMsgItem>& message);

private:
    void OnBind(Binder& node) override;
    void SetInitData(const Ref<Chat::IMMsgItem>& message);
    void OnClickGet();
    void OnOpened(const SFSObject& reply);
    void GoToRankView();

    Ref<Chat::IMMsgItem> mMessage;
    RedPackageModel mModel;
    Ref<Node> mReceivePart, mMissedPart, mWhoGotWhat;
    Ref<StyledText> mTip, mPlayerName;
    Ref<UIPlayerHead> mPlayerHead;
};

class RedPackageRankView : public UIAlertBody {
public:
    static void Open(const Ref<Chat::IMMsgItem>& message, const RedPackageModel& package);

private:
    void OnBind(Binder& node) override;
    void SetDisplayModel(const Chat::IMMsgItem& message, const RedPackageModel& package);

    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mTitle, mTip, mSummary;
    Ref<RewardCardRow> mReward;
    Ref<TableView> mReceivers;
    Ref<Node> mEmptyHint;
};

}  // namespace UniversalCelebration
