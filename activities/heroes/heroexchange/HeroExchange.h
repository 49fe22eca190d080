#pragma once
// "Hero Rebirth" and "Direct Replacement": events that turn one of his heroes into another one, who keeps the level and
// other progress. A rebirth leads to a better quality.

#include "activities/framework/GameActivity.h"
#include "city/items/views/ItemPriceButton.h"
#include "heroes/core/HeroDefines.h"

namespace HeroExchange {

// What heroes of one kind can become.
struct ActivityHeroDirectReplaceModel {
    std::string Id;
    int32_t OldHeroId = 0, NewHeroId = 0;
    ItemPrice Price;
    int32_t ExchangeNum = 0, ExchangeLimitNum = 0;  // exchanges left, and their limit; below 1: no limit
    bool IsInPool = true;                           // false: only an earlier reply has named it

    bool IsUsedUp() const { return ExchangeLimitNum > 0 && ExchangeNum < 1; }
};

class HeroExchangeActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    std::vector<ActivityHeroDirectReplaceModel> DataList;
    Subject<> Changed;
    Subject<Ref<HeroCardInfo>> Exchanged;  // the new hero; none if the reply has none

    Ptr<const ActivityHeroDirectReplaceModel> ModelOf(const HeroCardInfo& hero) const;  // null: he can't take part
    virtual void SendGetInfoCmd(bool isPageWaiting = true) = 0;
    virtual void SendExchangeCmd(const std::string& id, const std::string& uuid) = 0;

protected:
    virtual void ParseFrom(const SFSObject& data) = 0;
    void FetchInfo(const char* command, bool isPageWaiting);
};

class ActivityHeroDirectReplaceActivity : public HeroExchangeActivity {
public:
    using HeroExchangeActivity::HeroExchangeActivity;

    void SendGetInfoCmd(bool isPageWaiting) override;
    void SendExchangeCmd(const std::string& id, const std::string& uuid) override;

    std::string GetTipStr() override;

private:
    void ParseFrom(const SFSObject& data) override;
    void OnExchanged(const std::string& uuid, const SFSObject& reply);
};

class ActivityHeroUpgradeQualityActivity : public HeroExchangeActivity {
public:
    using HeroExchangeActivity::HeroExchangeActivity;

    int32_t Times = 0;  // rebirths allowed in all

    void SendGetInfoCmd(bool isPageWaiting) override;
    void SendExchangeCmd(const std::string& id, const std::string& uuid) override;

    bool CanShow() override;  // not listed while it is a tab of "Hero Training"
    std::string GetTipStr() override;

private:
    void ParseFrom(const SFSObject& data) override;
    void ParseKinds(const SFSArray& kinds);
    void OnReborn(const std::string& uuid, const SFSObject& reply);

    int32_t mUsedTimes = 0, mItemId = 0, mItemCount = 0;
};

}  // namespace HeroExchange
