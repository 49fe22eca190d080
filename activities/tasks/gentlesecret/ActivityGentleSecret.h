#pragma once
// "Secret Track", and for returning players "Comeback Track": tasks bring points, points raise his level, and each
// level has two rewards. The second one is only for players who have bought the track's pack.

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

// The differences between the two tracks.
struct SecretTrack {
    const char *InfoCommand, *RewardCommand, *ScoreCommand, *RefreshCommand, *Push;
    EnumIapType UnlockPack;
    EnumRewardType Score;
    const char *Name, *SuperName, *Rules, *OfferText;  // text keys
    const char *NotYet, *NotUnlocked;                  // keys of the texts that explain why a reward can't be claimed
    const char *Picture, *SuperPicture;
    bool ShowsWhatThePackHolds;  // otherwise shows the rewards that the server sends for it
};

class ActivityGentleSecretActivity : public GameActivity<DefaultActivityInfo> {
public:
    enum RewardKind { FirstReward = 0, SecondReward = 1, TaskReward = 2 };  // as the server counts them

    explicit ActivityGentleSecretActivity(const ActivityContext& context);
    ActivityGentleSecretActivity(const ActivityContext& context, const SecretTrack& track);

    const SecretTrack& Track;
    bool Unlock = false;  // he can claim the second reward of each level
    int32_t Lv = 0, MaxLv = 0, CurScore = 0, NeedScore = 0;
    int32_t UpdateNum = 0, UpdateCount = 0;  // how often he can still exchange the tasks, and in all
    int32_t GoldNum = 0;                     // price of that in gold
    int32_t BoughtUpdateCount = 0;           // how often players with the pack can do so
    int32_t ScorePrice = 0;                  // price of one point
    bool BuyScoreByPoint = false;            // paid in vouchers instead of gold
    int32_t CurTask = 0, MaxTaskNum = 0;     // tasks done, and in all
    bool IsMaxTask = false;
    std::string Iap;  // the pack
    ItemPresenterInfoList OfferRewards;
    RefList<ActivityGentleSecretModel> Levels;
    RefList<ActivityGentleSecretRwdModel> Tasks;
    Subject<> Refresh;

    bool HasLevelReward() const;
    bool HasTaskReward() const;
    bool CanRefresh() const;  // there is a task that isn't done
    // How many points he can use, if all levels take as many as this one.
    int32_t ScoreToTheEnd() const { return (MaxLv - Lv) * NeedScore - CurScore; }

    void SendGetInfoCmd();
    void SendGetRwdCmd(RewardKind kind, int32_t level, const std::string& taskId = "");
    void SendGetScoreCmd(int32_t count, Callback<bool> onDone);  // buys so many points
    void RefreshTaskCmd();                                       // exchanges his tasks for others

    std::string GetTipStr() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    void RefreshPage() override { SendGetInfoCmd(); }
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    bool HearsBulbPush() const override { return false; }  // it has a push of its own
    void OnAddPushCommandHandler() override;
    void ParseFrom(const SFSObject& data);
    void ParseTasks(const SFSObject& data);
    void OnClaimed(RewardKind kind, const std::string& taskId, const SFSObject& reply);
};

class ActivityGentleSecretActivityV2 : public ActivityGentleSecretActivity {
public:
    explicit ActivityGentleSecretActivityV2(const ActivityContext& context);
};

}  // namespace GentleSecret
