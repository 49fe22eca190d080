#pragma once
// "Secret Track", and for who has come back "Comeback Track": tasks bring points, points raise his level, and each
// level has two rewards. The second ones are for who has bought the track's pack.

#include "activities/common/rewards/ActivityGentleSecretRwdModel.h"
#include "activities/framework/GameActivity.h"

enum class EnumIapType : int32_t;

namespace GentleSecret {

struct ActivityGentleSecretModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    struct Reward {
        int32_t State = ActivityGentleSecretRwdModel::CantReceive;
        Ref<ItemPresenterInfo> Info;

        bool CanReceive() const { return State == ActivityGentleSecretRwdModel::CanReceiveIt; }
    };
    int32_t Id = 0;  // the level
    Reward First, Second;
};

// In what the two tracks differ.
struct SecretTrack {
    const char *InfoCommand, *RewardCommand, *ScoreCommand, *RefreshCommand, *Push;
    EnumIapType UnlockPack;
    EnumRewardType Score;
    const char *Name, *SuperName, *Rules, *OfferText;  // texts
    const char *NotYet, *NotUnlocked;                  // why a reward can't be claimed
    const char *Picture, *SuperPicture;
    bool ShowsWhatThePackHolds;  // or else what the server says of it
};

class ActivityGentleSecretActivity : public GameActivity<DefaultActivityInfo> {
public:
    enum RewardKind { FirstReward, SecondReward, TaskReward };

    explicit ActivityGentleSecretActivity(const ActivityContext& context);
    ActivityGentleSecretActivity(const ActivityContext& context, const SecretTrack& track);

    const SecretTrack& Track;
    bool Unlock = false;  // the second reward of each level is open to him
    int32_t Lv = 0, MaxLv = 0, CurScore = 0, NeedScore = 0;
    int32_t UpdateNum = 0, UpdateCount = 0;  // how often other tasks can still be had, and in all
    int32_t GoldNum = 0;                     // what that costs
    int32_t BoughtUpdateCount = 0;           // how often who has bought the pack can
    int32_t ScorePrice = 0;                  // of one point
    bool BuyScoreByPoint = false;            // in toy points, and not in gold
    int32_t CurTask = 0, MaxTaskNum = 0;
    bool IsMaxTask = false;
    std::string Iap;  // the pack
    ItemPresenterInfoList OfferRewards;
    RefList<ActivityGentleSecretModel> Levels;
    RefList<ActivityGentleSecretRwdModel> Tasks;
    Subject<> Refresh;

    bool HasLevelReward() const;
    bool HasTaskReward() const;
    bool CanRefresh() const;  // there is a task that isn't done

    void SendGetInfoCmd();
    void SendGetRwdCmd(RewardKind kind, int32_t level, const std::string& taskId = "");
    void SendGetScoreCmd(int32_t count, Callback<bool> done);
    void RefreshTaskCmd();

    std::string GetTipStr() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;
    void ParseFrom(const SFSObject& data);
    void AddScore(ActivityGentleSecretRwdModel& task) const;
    void OnClaimed(RewardKind kind, const std::string& taskId, const SFSObject& reply);
};

class ActivityGentleSecretActivityV2 : public ActivityGentleSecretActivity {
public:
    explicit ActivityGentleSecretActivityV2(const ActivityContext& context);
};

}  // namespace GentleSecret
