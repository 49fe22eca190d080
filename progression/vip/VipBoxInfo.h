#pragma once
// The pack and the gift that belong to a VIP level.

#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

class GoldExchangeItem;

class VipBoxInfo : public Counted {
public:
    explicit VipBoxInfo(int32_t index) : BoxIndex(index) {}
    void ParseFrom(const SFSObject& data);

    const int32_t BoxIndex;  // 0: of level 1
    int32_t Level() const { return BoxIndex + 1; }

    // ---- the pack ----
    std::string ExchangeId;
    ReactiveProperty<bool> IsBought;
    ReactiveProperty<bool> RedPointActive;  // he may open it for gold, and hasn't looked at it today
    Ref<GoldExchangeItem> Pack() const;     // of the shop's catalogue
    void SetIsBought(bool value);
    void ResetClickedUserDefaultSecuredkey();  // he has looked at it
    void ResetRedPointActive() { RedPointActive.SetValue(HasRedDot()); }

    // ---- the gift ----
    ReactiveProperty<bool> IsGetSuperReward;  // he has taken it
    ItemPresenterInfoList SuperRewards;

private:
    std::string LastLookKey() const;
    bool HasRedDot() const;
};
