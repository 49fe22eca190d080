/*
 * Holds what the server demands of players on the Japanese channels and answers whether a login or
 * a purchase has to stop. The spending limit comes by push or from the player's own answer about
 * his age, and both write the field that CheckLimitMoney compares with the price table. Accepted
 * terms are stored per player as the demanded version itself, so another version asks again.
 */
#include "login/legal/JpLawSystem.h"

#include "app/platform/PublishHelper.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/session/SessionSystem.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "ui/core/UIManager.h"

namespace {

struct Price {
    std::string_view productId;
    int32_t yen;
};
constexpr Price prices[] = {
    // The numbers left out are sold only in China, or nowhere.
    {"gold_1", 600},  {"gold_2", 1200}, {"gold_3", 2400}, {"gold_4", 6000}, {"gold_5", 11800},
    {"gold_6", 3000}, {"gold_8", 120},  {"gold_20", 120}, {"gold_21", 120}, {"gold_22", 120},
    {"gold_23", 240}, {"gold_24", 360}, {"gold_25", 480}, {"gold_26", 600},
};

std::string ConfirmKey() { return "JpLawConfirmFlag_" + User().GameUid; }

}  // namespace

void JpLawSystem::OnAddPushCommandHandler() {
    const auto onLimit = [this](const SFSObject& data) { data.Take("jp_li_mo", mJpLimitMoney); };
    Manager().Net()->SFS().AddPushCommandHandler("japan.limit.money.push", {this, onLimit}).AddTo(Disposables());
}

bool JpLawSystem::NeedShowJpLawView() const { return PublishHelper::IsJapanChannelAndGloablJPLang(); }

bool JpLawSystem::NeedShowJpLawConfirmDialog() const {
    return !mJpLawConfirm.empty() && PublishHelper::IsJapanChannel() &&
           UserDefaultSecured::GetStringForKey(ConfirmKey()) != mJpLawConfirm;
}

void JpLawSystem::RefreshJpLawConfirmFlag() {
    UserDefaultSecured::SetStringForKey(ConfirmKey(), mJpLawConfirm);
    UserDefaultSecured::Flush();
}

bool JpLawSystem::CheckLimitMoney(const std::string& productId, bool showToast) const {
    // With 1000 yen left, gold_3 at 2400 is refused and gold_20 at 120 goes through. A price equal
    // to the limit passes too, and a product without a price counts as 0 yen and passes.
    const bool refuses = mJpTeenSwitch && mJpLimitMoney > 0 && mJpLimitMoney < GetJpYuanByProductId(productId);
    if (refuses && showToast)  // this month's limit is reached
        UIManager::CreateConfirmAlert("今月の課金上限に達しているため、これ以上の課金はできません。");
    return refuses;
}

int32_t JpLawSystem::GetJpYuanByProductId(const std::string& productId) const {
    for (const Price& each : prices)
        if (each.productId == productId) return each.yen;
    return 0;
}

// Only the band goes to the server, so the caller must pass the limit that belongs to it. Both
// fields change in the reply, before whenKept runs.
void JpLawSystem::SendAge(int32_t band, double limit, Callback<> whenKept) {
    const auto onReply = [this, limit, whenKept] {
        mJpTeenConfirmSwitch = false;
        mJpLimitMoney = limit;
        whenKept();
    };
    Command("japan.teen.shield.law").PutInt("age", band).Waiting().Send({this, onReply});
}

void JpLawSystem::RequestGold(Callback<SFSObject> onReply) {
    Command("two.forms.gold.count.get").Loading().Send(std::move(onReply));
}
