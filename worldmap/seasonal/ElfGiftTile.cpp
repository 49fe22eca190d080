/*
 * Reads an elf gift's detail, chooses its body and fills its pop-up. ShowGift puts up the name and
 * body and asks for the detail; ShowDetail then adds the strikes left, the drops and the progress
 * towards the extra ones. An attack goes on to the base class only if no march is under way.
 */
#include "worldmap/seasonal/ElfGiftTile.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/elfgift/ElfGiftActivity.h"
#include "city/rewards/RewardItemFactory.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"

using ElfGift::ElfGiftActivity;

void ElfGiftDetailModel::ParseFrom(const SFSObject& data) {
    const SFSObject gift = data.GetSFSObject("spirit_tree_info");
    // A reply without this object leaves every field as it was.
    if (!gift) return;
    gift.Take("lt", Lt).Take("ct", Ct).Take("mt", Mt);
    Rd = RewardItemFactory::Parse2RewardList(gift.GetSFSArray("rd"));
    Srd = RewardItemFactory::Parse2RewardList(gift.GetSFSArray("srd"));
}

TileAsset ElfGiftTileRender::Body() {
    const Ptr<ElfGiftActivity> event = GetActivity<ElfGiftActivity>();
    // The event must exist, be dressed and name this festival; in every other case the ordinary
    // gift is drawn.
    const bool isAnniversary = event && event->IsDressed() && event->Info.Festival == "4th_anniversary";
    return isAnniversary ? WorldMapRenderCacheManager::Asset("elfgiftitem_kadai/res", "elfgift_kadai_item")
                         : WorldMapRenderCacheManager::Asset("elfgiftitem/res", "elfgift_item");
}

void ElfGiftTileView::Open(const Ref<ElfGiftTileModel>& model) { ShowBigMapView<ElfGiftTileView>()->ShowGift(model); }

void ElfGiftTileView::OnBind(Binder& node) {
    HuntTileView::OnBind(node);
    node("More", mMore);
    node("More/mLblText1", mExtraDropText);
    node("More/RewardHorizontalLayout2", mExtraDrops);
}

void ElfGiftTileView::ShowGift(const Ref<ElfGiftTileModel>& gift) {
    ShowPrey(gift, ElfGiftActivity::FestiveText("chrisgift_10"), ElfGiftTileRender::Body());  // "Elf Gift"
    PlaySound("mob_miniboss");
    SetWaitingVisible(true);
    RequestDetail<ElfGiftDetailModel>({this, &ElfGiftTileView::ShowDetail});
}

void ElfGiftTileView::ShowDetail(const Ref<ElfGiftDetailModel>& detail) {
    constexpr float cardSide = 80;
    constexpr size_t places = 4;
    // Four drops take all four places, while five give three cards and leave the fourth place to
    // the button.
    const bool fits = detail->Rd.size() <= places;
    ShowNote(Format(ElfGiftActivity::DressedText("chrisgift_12"), detail->Lt));  // "Strikes until it opens: {0}"
    ShowDrops(detail->Rd, fits ? places : places - 1, places - 1);  // the button for the others takes a place
    mMore->SetActive(!detail->Srd.empty());
    // The smaller number is shown so that the count never passes its goal: Ct 7 with Mt 5 reads
    // 5/5.
    mExtraDropText->SetText(Lang::GetString("chrisgift_11",  // "Every {1} strikes also bring this: {0}/{1}"
                                            Format("<color=#4AFF52FF>{0}</color>", std::min(detail->Ct, detail->Mt)),
                                            detail->Mt));
    mExtraDrops->SetRewards(detail->Srd, cardSide, places);
}

void ElfGiftTileView::Attack() {
    // Returning here keeps the base class from starting another attack while one march is still on
    // its way.
    if (HasMarchUnderWay())
        return UIManager::CreateToast(ElfGiftActivity::DressedText("chrisgift_13"));  // "Your troops are on their..."
    HuntTileView::Attack();
}
