/*
 * Shows the portraits in rows of a table and lets the player put one on. Each tap goes through
 * SelectPortrait, which looks the card up again, toggles the selection and has ShowPortraits
 * rebuild all rows, with a strip of details under the selected one. The strip's button closes the
 * alert and sends the choice. Only when the server has accepted it are the head window closed and
 * the main screen shown.
 */
#include "player/heads/UploadHeroIconView.h"

#include <regex>

#include "app/specs/SmallSpecs.h"
#include "assets/bundles/AssetBundleLoader.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "heroes/core/HeroCardInfo.h"
#include "player/PlayerSystem.h"
#include "player/heads/PlayerHeroIconCtrl.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

namespace {

using OnPortrait = Callback<Ref<HeroCardInfo>>;

// Takes the remote bundles with "hero" and six digits anywhere in their name: "ui_hero123456_big"
// counts, "hero12345" doesn't.
std::vector<std::string> PortraitBundles(AssetBundleStorage& storage) {
    const auto isRemote = [](const auto& group) { return group.Location == EnumAssetBundleLocation::Remote; };
    // The expression is built once, in the capture, and not again for each name.
    const auto isPortrait = [portrait = std::regex(R"(hero\d{6})")](const std::string& name) {
        return std::regex_search(name, portrait);
    };
    std::vector<std::string> portraits;
    for (const auto& group : storage.QueryGroupConfigs(isRemote))
        std::ranges::copy_if(group->AssetBundleNames(), std::back_inserter(portraits), isPortrait);
    return portraits;
}

// Marks the portraits as kept while the list is open. Nothing acts on that mark yet.
Disposable KeepPortraitBundles() {
    const Ptr<AssetBundleStorage> storage = AssetBundleLoader::GetStorage(EnumLoaderType::Ui);
    const std::vector<std::string> names = PortraitBundles(*storage);
    for (const std::string& name : names)
        storage->SetAssetBundleConfig(name, {.CachePolicy = EnumAssetBundleCachePolicy::Forever});
    // Holds a copy of the names, so exactly the bundles marked above are unmarked, whatever the
    // storage lists by then.
    return Disposable([names] {
        for (const std::string& name : names)
            AssetBundleLoader::GetStorage(EnumLoaderType::Ui)->RemoveAssetBundleConfig(name);
    });
}

class HeroIconItem : public UIItem {
public:
    OnPortrait ClickHeroIconBlock;

    void ShowView(const Ref<HeroCardInfo>& card) {
        mCard = card;
        // The plain head's id belongs to no hero, so it takes a common sprite. The others load a
        // portrait that is held while this item is bound.
        if (card->Id == PlayerHeroIconCtrl::mofeiId)
            mPortrait->SetOverrideSprite(SpriteCollectionManager::GetSprite(PlayerHeadSpec::CommonHead));
        else
            PlayerHeroIconCtrl::LoadPortrait(*card, mPortrait, /*isGray=*/!card->IsCanUsed).AddTo(WhileBound());
        // Also the picture that is shown until the portrait has come.
        ImageExtension::SetGrayForUI(mPortrait->GetNode(), !card->IsCanUsed);
        mUsedMark->SetActive(card->IsUsing);
        // The worn portrait shows only the mark of use, even when tapped, so the two marks are
        // never seen together.
        mSelectedMark->SetActive(card->IsSelected && !card->IsUsing);
    }

private:
    void OnBind(Binder& node) override {
        // Reads mCard at the click, so an item that has been given another card reports the new
        // one.
        node("mSprHeroIconBG", mPortrait, [this] { ClickHeroIconBlock(mCard); });
        node("mPresenterUsed", mUsedMark)("mPresenterSelect", mSelectedMark);
    }

    Ref<HeroCardInfo> mCard;
    Ref<AdvancedImage> mPortrait;
    Ref<Node> mUsedMark, mSelectedMark;
};

struct UploadHeroIconCell : UIItem {
    void ShowView(const PlayerHeroIconCtrl::Cards& cards, const OnPortrait& onClick) {
        // Draws one row of the table; the last may have fewer than PerRow cards.
        ShowItems<HeroIconItem>(Root(), cards, [&](HeroIconItem& item, const Ref<HeroCardInfo>& card) {
            item.ShowView(card);
            item.ClickHeroIconBlock = onClick;
        });
    }
};

class HeroIconAdornerItemInfo : public UIItem {
public:
    void ResetUIView(const HeroCardInfo& card, Callback<> useAction) {
        mOnUse = std::move(useAction);
        // A granted hero that he also owns has IsDefaultHeroIcon unset, so its source reads as
        // recruiting.
        mName->SetText(card.Name());
        // "Recruit {0} to get it."
        mSource->SetText(card.IsDefaultHeroIcon ? Lang::GetString("new_avata_2")  // "Everybody has this one."
                                                : Lang::GetString("new_avata_3", card.Name()));
        // "Yours for good"
        mState->SetText(card.IsCanUsed ? Lang::GetString("new_avata_4") : Lang::GetString("locked"));
        mState->SetStyle(card.IsCanUsed ? TextStyleEnum::KEL_White_Small_ : TextStyleEnum::KEL_Red_Small_);
        // Locked portraits can't be used and the worn one needn't be, so both have no button.
        mUseButton->SetActive(card.IsCanUsed && !card.IsUsing);
    }

private:
    void OnBind(Binder& node) override {
        node("Texts/m_nameLabel", mName)("Texts/m_getMethodLabel", mSource);
        node("Texts/m_lblUseTime", mState);
        node("m_useAllBtn", mUseButton, [this] { mOnUse(); });
    }

    Callback<> mOnUse;
    Ref<StyledText> mName, mSource, mState;
    Ref<Node> mUseButton;
};

}  // namespace

void UploadHeroIconView::Open() { OpenAlert<UploadHeroIconView>({.IsFullScreen = true}); }

void UploadHeroIconView::OnBind(Binder& node) { node("mNode/m_listContainer", mRows); }

void UploadHeroIconView::OnInitializeComponent() {
    // Tied to the view's Disposables, so the marks on the bundles go when those are disposed of.
    KeepPortraitBundles().AddTo(Disposables());
    ShowPortraits();
}

void UploadHeroIconView::ShowPortraits() {
    RowList rows;
    mStripIndex = -1;
    for (const PlayerHeroIconCtrl::Cards& cards : Systems().Player()->HeroIconCtrl.GetCurHeroIconData()) {
        // The row keeps its own copy of the cards, as the vector from GetCurHeroIconData is gone
        // after this loop.
        rows.Add<UploadHeroIconCell>([this, cards](UploadHeroIconCell& cell) {
            cell.ShowView(cards, {this, &UploadHeroIconView::SelectPortrait});
        });
        // Compares the cards themselves, not their ids. If the list was remade since the tap, the
        // old card isn't found and no strip appears.
        if (!std::ranges::count(cards, mSelected)) continue;
        // The count before adding is the strip's index: under the second row of portraits it is 2,
        // and the next row has 3.
        mStripIndex = rows.Count();
        rows.Add<HeroIconAdornerItemInfo>([this, card = mSelected](HeroIconAdornerItemInfo& strip) {
            strip.ResetUIView(*card, {this, &UploadHeroIconView::UseSelected});
        });
    }
    ShowRows(mRows, rows);
}

// The cards are made anew when a hero comes or goes.
void UploadHeroIconView::SelectPortrait(const Ref<HeroCardInfo>& shown) {
    PlayerHeroIconCtrl& portraits = Systems().Player()->HeroIconCtrl;
    // The tapped card may be from an older list, so its current one is fetched by id. If that hero
    // is no longer listed, the rows are just drawn anew.
    const Ref<HeroCardInfo> card = portraits.GetHeroIconDataByHeroId(shown->Id);
    if (!card) return ShowPortraits();
    portraits.UpdateCurHeroIconSelectedData(*card);
    // Goes by id, so a second tap closes the strip even if the card was replaced in between.
    const bool isAgain = mSelected && mSelected->Id == card->Id;
    mSelected = isAgain ? nullptr : card;
    ShowPortraits();
    // The tap closed the strip, so there is nothing to scroll to.
    if (mStripIndex < 0) return;
    // Has to come before the offsets are read, as the rows were replaced just now.
    mRows->Settle();
    // Scrolls down until the whole strip is seen: it ends where the next row begins.
    const float needed = mRows->GetOffsetFromIndex(mStripIndex + 1).y - mRows->getViewportSize().y;
    // If the strip ends at 900 in a view 600 high, 300 is needed: an offset of 200 moves there,
    // one of 350 stays. It never scrolls up.
    if (needed > mRows->getContentOffset().y) mRows->setContentOffset({0, needed});
}

void UploadHeroIconView::UseSelected() {
    // Read before the alert closes, as the selection belongs to it. The callback below captures
    // nothing of this view for the same reason.
    const int32_t heroId = mSelected->Id;
    CloseAlert();
    Systems().Player()->HeroIconCtrl.DoUpdateHeroIconPicCommand(heroId, [] {
        Systems().Player()->CloseUploadView();
        UIManager::BackToUIMain();
        ToastOf("new_avata_6");  // "Your picture was changed."
    });
}
