#pragma once
// "The Story Book": a comic of seven chapters, which open one after the other. Each picture is the reward of a task. It
// has a building in the city in place of a page among the events.

#include <optional>

#include "activities/framework/GameActivity.h"

namespace StoryBook {

struct StoryBookComicInfo : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool CanReward() const { return CurProgress >= MaxProgress; }  // also once it was claimed
    bool IsClaimable() const { return CanReward() && !HasReward; }
    std::string Desc() const;  // as a rich text

    int32_t TaskId = 0, CurProgress = 0, MaxProgress = 0;
    bool HasReward = false;  // claimed: its picture is shown
    std::string DescKey;
    Ref<ItemPresenterInfo> RewardInfo;  // null without a reward
};

struct StoryBookChapterInfo : ISFSModel {
    static constexpr int32_t Designs = 7;  // the book has no more chapters, as each has a design of its own

    void ParseFrom(const SFSObject& data) override;
    bool IsUnlock() const;
    bool HasReward() const;  // there is something to claim

    int32_t Page = 0;       // from 1 on
    int64_t StartTime = 0;  // world seconds
    std::string Title;      // a key
    RefList<StoryBookComicInfo> ComicInfos;
};

struct StoryBookProgressCellInfo : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool IsClaimable() const { return CanReward && !HasReward; }

    int32_t Id = 0, NeedCount = 0;
    bool NeedPrivilege = false;
    bool CanReward = false, HasReward = false;  // its number is reached; he has claimed it
    Ref<ItemPresenterInfo> RewardInfo;          // null without a reward
};

struct StoryBookModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    int32_t CurRewardNum() const;  // progress cells that are open, or were claimed

    int32_t CurTaskNum = 0, TotalTaskNum = 0;  // of the whole book
    bool HavePrivilege = false;
    std::string VipIap;  // the pack that sells the privilege
    RefList<StoryBookChapterInfo> ChapterInfos;
    RefList<StoryBookProgressCellInfo> CellInfos;
};

class StoryBookActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    const Ref<StoryBookModel> Model = Make<StoryBookModel>();
    Subject<> BookChanged;

    void SendCmdInit();
    void SendComicReward(const Ref<StoryBookComicInfo>& comic);
    void SendProgressReward(const Ref<StoryBookProgressCellInfo>& cell);  // none: all that are open
    void BuyPrivilege();
    std::string PriceOfPrivilege() const;

    bool IsInActivity() const;                // by its times alone: its building stands there whatever his level is
    int32_t GetComicRewardViewIndex() const;  // the first chapter with something to claim, from 1 on; 0: none
    bool HasProgressReward() const;

    bool CanShow() override { return false; }
    void OnRenewInfoData(const SFSObject& element, const SFSObject& data) override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    void OnAddPushCommandHandler() override;
    void TellChanged();
};

// ---- for its building in the city ----
std::optional<int32_t> LeftTime();  // seconds; none unless it runs
bool HasReward();

}  // namespace StoryBook
