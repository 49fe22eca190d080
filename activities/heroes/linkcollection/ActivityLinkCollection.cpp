/*
 * Holds the collection board and sends its requests. The panel and an activation both answer with
 * a board, which OnData parses into Model, then sets the bulb and fires ModelChanged. Claiming the
 * box is different: its reply isn't parsed as a board, and the claimed flag is set directly.
 */
#include "activities/heroes/linkcollection/ActivityLinkCollection.h"

#include "activities/heroes/linkcollection/LinkCollectionViews.h"
#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "ui/alerts/ToastOf.h"

namespace LinkCollection {

ACTIVITY_MAKER(ActivityLinkCollection, ActivityLinkCollectionView)

void ActivityLinkCollectionItem::ParseFrom(const SFSObject& data) {
    using enum EnumActivityLinkCollectionState;
    data.Take("i", ConfigId).Take("ri", CollectionId).Take("t", CollectionType);
    const bool isActivated = data.EnsureGetInt("a") == 1, isOwned = data.EnsureGetBool("h");
    ActiveState = isOwned ? CanActive : UnActive;
    // Comes last so that activation wins over ownership: an item with "a" = 1 stays activated even
    // if "h" is false.
    if (isActivated) ActiveState = Actived;
}

void ActivityLinkCollectionModel::ParseFrom(const SFSObject& data) {
    mItems.clear();
    for (const SFSObject& item : data.GetSFSArray("hb").Objects()) mItems.emplace_back().ParseFrom(item);
    // Counted anew from the items, so it can't drift from them. IsComplete compares it with their
    // number.
    ActiveNum = static_cast<int32_t>(
        std::ranges::count(mItems, EnumActivityLinkCollectionState::Actived, &ActivityLinkCollectionItem::ActiveState));
    // A reply without "rd" keeps the rewards that an earlier one brought, whereas the items are
    // replaced each time.
    if (data.ContainsKey("rd")) mRwdArr = RewardItemFactory::Parse2RewardList(data.GetSFSArray("rd"));
    mGotRwd = data.EnsureGetBool("get");
}

bool ActivityLinkCollectionModel::CanActive() const {
    return std::ranges::count(mItems, EnumActivityLinkCollectionState::CanActive,
                              &ActivityLinkCollectionItem::ActiveState) > 0;
}

void ActivityLinkCollection::OnData(const SFSObject& reply) {
    Model.ParseFrom(reply);
    // Lit as long as at least one owned item isn't activated yet. It is set before ModelChanged,
    // so listeners find it up to date.
    Info.Bulb.SetValue(Model.CanActive());
    ModelChanged.OnNext();
}

void ActivityLinkCollection::SendGetData() {
    Request("link.world.panel").Loading().Send({this, &ActivityLinkCollection::OnData});
}

void ActivityLinkCollection::DoActiveItem(const std::string& configId) {
    const auto onActivated = [this](const SFSObject& reply) {
        // The reply has to bring the whole board, because ParseFrom clears the old items first.
        OnData(reply);
        ToastOf("link_collection_9");  // "Activated! A star lights up."
    };
    Request("link.world.active").PutUtfString("i", configId).Waiting().Send({this, onActivated});
}

void ActivityLinkCollection::GetReward() {
    const auto onClaimed = [this](const SFSObject&) {
        Model.mGotRwd = true;
        ModelChanged.OnNext();
        ToastOf("TradingLine_GetSuccess");
    };
    Request("link.world.reward").Waiting().Send(Rewarding("rd", {this, onClaimed}));
}

void ActivityLinkCollection::OnAddPushCommandHandler() { AddNewsHandler("link.world.bulb"); }

// Chinese texts mustn't break at spaces.
std::string ActivityLinkCollection::GetTipStr() {
    const std::string text = Lang::GetString("link_collection_3");  // "Heroes, planes, robots and looks of your..."
    if (!LocalizationService::Instance().IsChinese()) return text;
    const std::string unbreaking = "\u00A0";
    // Both the ordinary space and the wide ideographic space U+3000 become the no-break space
    // U+00A0, at which a line isn't broken.
    return Replaced(Replaced(text, " ", unbreaking), "\u3000", unbreaking);
}

}  // namespace LinkCollection
