/*
 * Draws one row of the status list, which is either a title or a boost. A boost has one of three
 * forms: an effect of the portal, a ladder buff that can be bought, or a status that items give.
 * Binding stores the data, picks the form and, except for effects, starts a timer that calls
 * ShowTimeLeft each second. That method also notices when the time has run out and puts a status
 * row back to its idle look.
 */
#include <algorithm>

#include "activities/battles/ladder/LadderBuffInfoModel.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/ItemSpec.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/general/PresentationTables.h"
#include "effects/status/StatusParts.h"
#include "effects/status/views/ItemStatusView.h"
#include "engine/time/Timer.h"
#include "player/config/UnlockDataProvider.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "ui/items/ItemPresenter.h"

namespace {

struct RunningTime {
    // Left can be negative for a ladder buff that is over; users therefore test for less than 1,
    // not for 0.
    int32_t Left = 0, Whole = 0;  // seconds
};

// 0 for what counts its uses, and for what the portal gives.
RunningTime RunningTimeOf(const ItemStatusTypeData& status) {
    // Ladder buffs carry their own start and end, so the shared status data isn't asked for them.
    if (const Ref<LadderBuffInfoModel>& buff = status.LadderBuffInfo)
        return {buff->End - TimeHelper::GetWorldTimestampInSec(), buff->End - buff->Start};
    const BuffSystemDataController& statuses = Buffs::Statuses();
    // An empty result means no bar: such rows have nothing that runs down by the second.
    if (status.EffectID > 0 || statuses.GetLeftEffectCountsToolStatus(status.Type) > 0) return {};
    return {statuses.GetLeftTimeToolStatus(status.Type), statuses.GetMaxTimeToolStatus(status.Type)};
}

}  // namespace

void ItemStatusTypeCell::OnBind(Binder& node) {
    node("mNodeBuff", mBuffPart, [this] {
        if (LeadsToItems()) Systems().Buff()->ShowUseItemStatusView(mStatus);
    });
    node("mNodeBuff/mNodeIcon", mIconPlace);
    node("mNodeBuff/mNodeIcon/mSprItemBG", mFrame);
    node("mNodeBuff/mNodeIcon/mSprItem", mIcon);
    node("mNodeBuff/Texts/mLblName", mName);
    node("mNodeBuff/Texts/mLblDesc", mDescription);
    node("mNodeBuff/Texts/mLblTips", mUsesLeft);
    node("mNodeBuff/Texts/mNodeBar", mBar);
    node("mNodeBuff/Texts/mNodeBar/mLblTime", mTimeLeft);
    node("mNodeBuff/mSprArrow", mArrow);
    node("mNodeBuff/mNodeEffect", mRunningGlow);
    node("mNodeBuff/mBtnBuy", mBuyButton, &ItemStatusTypeCell::BuyLadderBuff);
    node("mNodeBuffTitle", mTitlePart);
    node("mNodeBuffTitle/mLblBuffTitle", mTitle);
}

bool ItemStatusTypeCell::LeadsToItems() const {
    using enum EnumItemStatusType;
    // Decides both on the arrow and on whether a tap opens the page of items, so the two can't
    // disagree. The types excluded here have no such page to go to, nor do effects and ladder
    // buffs.
    return mStatus->EffectID < 1 && !mStatus->LadderBuffInfo && mStatus->Type != ResourceProtection &&
           mStatus->Type != CorpsMarch && mStatus->Type != CrossAreaBuff;
}

void ItemStatusTypeCell::Binding(const Ref<ItemStatusTypeData>& data) {
    using enum TextStyleEnum;
    // Stored first, because LeadsToItems and the methods called below read mStatus and not the
    // argument.
    mStatus = data;
    const bool isTitle = ItemStatusDataSpec::IsTitle(data->Type), isEffect = data->EffectID > 0;
    mTitlePart->SetActive(isTitle);
    mBuffPart->SetActive(!isTitle);
    // A title needs none of the rest, and leaving here also keeps it from getting a timer.
    if (isTitle) return mTitle->SetText(Lang::GetString(data->Title));

    mName->SetStyle(isEffect ? KEL_Yellow_W2_Medium_ : KEL_Yellow_Medium_);
    mDescription->SetStyle(isEffect ? KEL_Green_W4_Normal_ : KEL_Gray_Small_);
    mArrow->SetActive(LeadsToItems());
    mBuyButton->SetActive(bool(data->LadderBuffInfo));
    // Both are hidden first, as ShowStatus only ever turns them on: a row that showed a running
    // boost before must not keep its count or its item.
    mUsesLeft->SetActive(false);
    if (mItemCard) mItemCard->Hide();
    if (isEffect)
        ShowEffect();
    else if (data->LadderBuffInfo)
        ShowLadderBuff();
    else
        ShowStatus();
    // Called once directly, so that the bar is right before the timer's first tick. Effects get no
    // timer, since they have no time to count.
    ShowTimeLeft();
    if (!isEffect) Timer::Every(1, {this, &ItemStatusTypeCell::ShowTimeLeft}).AddTo(WhileBound());
}

void ItemStatusTypeCell::ShowTexts(const std::string& name, const std::string& desc) {
    mName->SetText(name);
    mDescription->SetText(desc);
}

void ItemStatusTypeCell::ShowIcon(const std::string& frame, std::string_view icon) {
    mFrame->SetSprite(SpriteCollectionManager::GetSprite(frame));
    // Without an icon the image is switched off, and only the frame is seen.
    mIcon->SetEnabled(!icon.empty());
    mIcon->SetHotImageId(Buffs::ImageId(icon));
}

void ItemStatusTypeCell::ShowEffect() {
    // Of what the portal gives, only this has texts.
    const bool isKnown = GameEffect{mStatus->EffectID} == GameEffect::TREAT_NUM_MAX_EFFECT_ADD;
    ShowIcon("tool_2", isKnown ? "effect_73" : "");
    if (isKnown)  // "Portal", "Hospitals hold {0} more wounded."
        ShowTexts(Lang::GetString(161930), Lang::GetString(161929, mStatus->EffectValue));
    else
        ShowTexts("", "");
}

void ItemStatusTypeCell::ShowLadderBuff() {
    const LadderBuffInfoModel& buff = *mStatus->LadderBuffInfo;
    ShowTexts(Lang::GetString(mStatus->Title), Lang::GetString(mStatus->Desc, buff.Enum, buff.During / 24));
    ShowIcon(ItemSpec::GetItemQualityBg(buff.Config.Color), buff.Config.Icon);
    mBuyButton->SetSpriteName(IconSpriteName(IconType::Gold));
    mBuyButton->SetNumberText(std::to_string(buff.Gold));
}

void ItemStatusTypeCell::ShowStatus() {
    using enum EnumItemStatusType;
    const EnumItemStatusType type = mStatus->Type;
    ShowTexts(Lang::GetString(mStatus->Title), Lang::GetString(mStatus->Desc));
    // These two types have fixed pictures; the others borrow the frame and icon of the first item
    // that can give them.
    if (type == ResourceProtection || type == CorpsMarch) {
        ShowIcon("tool_2", type == CorpsMarch ? "501050_status" : "501051_status");
    } else if (!mStatus->ListItemInfo.empty()) {
        const GoodsConfigLine& goods = *mStatus->ListItemInfo.front()->Config;
        ShowIcon(ItemSpec::GetItemQualityBg(static_cast<int32_t>(goods.Color())), goods.GetIcon());
    }

    const BuffSystemDataController& statuses = Buffs::Statuses();
    const auto showTip = [this](int32_t key, int32_t count) {
        mUsesLeft->SetActive(true);
        mUsesLeft->SetText(Lang::GetString(key, count));
    };
    // A status that runs by time comes before one that counts uses. Each has its own way to the
    // status id, and with neither the row keeps the texts and icon set above.
    if (statuses.IsActivedToolStatus(type)) {
        ShowActiveEffect(statuses.GetStatusIdToolStatus(type));
    } else if (const int32_t uses = statuses.GetLeftEffectCountsToolStatus(type); uses > 0) {
        showTip(160093, uses);  // "{0} left"
        ShowActiveEffect(statuses.GetStatusIdInEffectTimes(type));
    }
    // Comes last, so for StealthScout this number replaces a count written above. A negative
    // number leaves the line as it is.
    if (const int32_t scouts = statuses.ToolUseTimes.ToolLastUseTimes; type == StealthScout && scouts >= 0)
        showTip(165309, scouts);  // "Uses left: {0}", also when none is left
}

// Puts the item that gave the status in place of the plain icon and name, so it has to run after
// ShowTexts. If the status names no item, nothing changes.
void ItemStatusTypeCell::ShowActiveEffect(int32_t statusId) {
    const auto status = StatusConfig::GetDataById(statusId);
    const Ref<ItemInfo> item = status && status->Goodid > 0 ? Bag().EnsureGetItemById(status->Goodid) : nullptr;
    if (!item) return;
    // Made on first need and then kept; later bindings only hide it and show it again.
    if (!mItemCard) mItemCard = AddSubitemToNode<ItemPresenter>(mIconPlace);
    mItemCard->Show();
    mItemCard->SetContext(item);
    mItemCard->SetSize({108, 108});
    // The card lies on the row's icon, and the tap belongs to the row.
    mItemCard->SetClickActive(false);
    mItemCard->PlayFlashEffect();
    mName->SetText(item->Name());
}

void ItemStatusTypeCell::ShowTimeLeft() {
    const auto [left, whole] = RunningTimeOf(*mStatus);
    // The visible bar serves as the memory that time was still running at the last call, so it
    // must be read before it is switched below. On later ticks the bar is already hidden, and the
    // end isn't handled a second time.
    const bool hasEnded = left < 1 && mBar->GetNode()->IsActive();
    mRunningGlow->SetActive(left > 0 && mStatus->LadderBuffInfo);
    mBar->SetActive(left > 0);
    if (hasEnded && mItemCard) mItemCard->Hide();
    // Brings back the status's own name in place of the item's. Effects and ladder buffs are left
    // out, as ShowStatus doesn't fit their data.
    if (hasEnded && mStatus->EffectID < 1 && !mStatus->LadderBuffInfo) ShowStatus();
    if (left < 1) return;
    // With 1800 of 3600 seconds left the bar is half full. The lower limit of 1 keeps the whole
    // from being 0.
    mBar->SetValue(BarFill::Share(left, std::max(whole, 1)));  // full if the whole is 0
    mTimeLeft->SetText(Lang::GetString("challenge_attack_time", TimeHelper::GetFullTimeStringBySeconds(left)));
}

// The row may show another buff by the time he has answered.
void ItemStatusTypeCell::BuyLadderBuff() {
    // The button is active only for rows with a ladder buff, so this isn't null. The callbacks
    // below hold their own reference and a copy of the buy callback, and don't need the row any
    // more.
    const Ref<LadderBuffInfoModel> buff = mStatus->LadderBuffInfo;
    // SC: the level from which boosts are sold for gold.
    const Callback<> askForPrice = [buff, buy = BtnBuyLadderBuffCallBack] {
        if (CheckUnlocked(EnumUnlockType::SC))
            UIManager::CreateCurrencyConfirmAlert(Lang::GetString("ladder_buff_buy_desc"),
                                                  Lang::GetString("TradingLine_Buy"), buff->Gold,
                                                  [buff, buy] { buy(buff->Id); });
    };
    // While the buff is running one more question comes first, and only agreeing to it leads to
    // the unlock check and the price.
    if (!buff->IsRunning()) return askForPrice();
    UIManager::CreateConfirmAlert(Lang::GetString(101432), askForPrice);  // "This boost is still running. Buy it..."
}
