/*
 * Lists the player's running marches on the big map, one row for each, folded to the first two
 * until he opens the list. MarchQueueList follows the collection MyRunningMarches: an added or
 * replaced march goes to ShowMarch, a removed one to RemoveMarch, and both end in ShowFolding, as
 * the number of rows may have changed. mMarches maps a march's Uuid to its row. A MarchQueueCell
 * takes its texts, times and button from the tile spec of the march's target, and renews the time
 * every second while it is bound.
 */
#include "worldmap/march_views/MarchQueueList.h"

#include "activities/alliances/toysoldierhq/ToySoldierDataProvider.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroListMgr.h"
#include "login/session/SessionSystem.h"
#include "player/switches/SwitchModel.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/march_views/TroopParts.h"
#include "worldmap/marches/TileSpecs.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/scene/BigMapLayer.h"

class MarchQueueCell : public UIItem {
public:
    void Binding(const Ref<MarchQueueEntry>& march) {
        // A replaced march is bound to the same row again. Without this the timers of the former
        // binding would go on beside the new ones, and would use mTileSpec even where the next
        // lines leave it null.
        WhileBound().Clear();
        mMarch = march;
        // The target is taken from the root march, so a member on his way to a rally gets the spec
        // of what the rally attacks, not of the meeting place.
        mTileSpec = TileSpecManager::GetSpecByTileType(march->Root()->DstTileType);
        if (!mTileSpec) return;  // he can't march to such a place

        mMarchText->SetText(mTileSpec->GetMarchInfoText(*march));
        if (const std::string icon = mTileSpec->GetMarchIconName(*march); !icon.empty())
            mMarchIcon->SetSprite(SpriteCollectionManager::GetSprite(icon));
        UpdateMarchTime();
        Timer::Every(1, {this, &MarchQueueCell::UpdateMarchTime}).AddTo(WhileBound());

        const int32_t hideFlags = mTileSpec->GetHideFlag(*march);
        // An explorer goes without heroes, and can't be called back.
        const bool isExplorer = march->MarchMethod == EnumMarchMethodType::MethodSinglePVP;
        // In a rally on its way only the leader's row shows heroes.
        const bool isLed = march->MarchMethod == EnumMarchMethodType::MethodRally && !march->IsRoot();
        // An empty text means that the spec offers no action for this march, and hides the button.
        const std::string action = mTileSpec->GetMarchButtonText(*march);
        mButton->SetButtonText(action);
        mButton->SetActive(!isExplorer && !action.empty());
        mProgress->SetActive(!(hideFlags & EnumMarchQueueHideFlag::ProgressBar));
        ShowHeroHeads(!isExplorer && !isLed && !(hideFlags & EnumMarchQueueHideFlag::HeroHead));
    }

private:
    void OnBind(Binder& node) override {
        node("", &MarchQueueCell::OnClickRow);
        node("mHeroHead", mHeroPart)("mHeroHead", mHeroHead);
        node("Information/Status/mMarchIcon", mMarchIcon)("Information/Status/mMarchInfo", mMarchText);
        node("Information/Time/Slider", mProgress)("Information/Time/mMatchEst", mTimeText);
        node("Button", mButton, &MarchQueueCell::OnClickButton);
    }

    void UpdateMarchTime() {
        const int64_t start = mTileSpec->GetMarchStartTime(*mMarch), end = mTileSpec->GetMarchEndTime(*mMarch);
        const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
        mTimeText->SetText(mTileSpec->GetMarchTimeText(*mMarch, double(start), double(end), double(now)));
        // Passes the time left and the whole time: with start 10000, end 70000 and now 25000 that
        // is 45000 of 60000.
        mProgress->SetValue(TroopParts::Progress(end - now, end - start));
    }

    void ShowHeroHeads(bool isVisible) {
        constexpr double secondsPerHead = 10;
        const size_t heroCount = mMarch->HeroeIds.size();
        // The test for heroes also protects ShowNextHeroHead, which indexes the list without
        // checking that it has an entry.
        mHeroPart->SetActive(isVisible && heroCount > 0 && !TroopParts::Switches().TowerDefence_HideHeroSwitch);
        if (!mHeroPart->IsActive()) return;
        mHeroHead->SetClickActive(false);
        mHeroHead->SetContextScaleSize({64, 64});
        ShowNextHeroHead();
        if (heroCount > 1) Timer::Every(secondsPerHead, {this, &MarchQueueCell::ShowNextHeroHead}).AddTo(WhileBound());
    }

    void ShowNextHeroHead() {
        const std::vector<std::string>& heroes = mMarch->HeroeIds;
        // Goes round the heroes: with three, the index runs 0, 1, 2, and the stored 3 then wraps
        // to 0. It survives a new binding, so the round goes on where it was, and an index beyond
        // a shorter list starts over. If a hero isn't found, the former head stays until the next
        // turn.
        const size_t shown = mNextHero < heroes.size() ? mNextHero : 0;
        mNextHero = shown + 1;
        if (const Ref<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(heroes[shown]))
            mHeroHead->SetContext(hero, EnumPresenterStyle::NormalStyle);
    }

    void OnClickButton() {
        if (mTileSpec && !BigMapLayer::IsCovered()) mTileSpec->ProcessMarchButtonClick(mMarch);
    }

    // Moves the view to the troop's place, or follows the troop while it moves.
    void OnClickRow() {
        if (BigMapLayer::IsCovered()) return;
        MarchQueueEntry& march = *mMarch;
        MarchLineManager& lines = march.System.MarchController().MarchLineManager;
        const auto goTo = [&](RapidVector2Int place) {
            march.System.EnterWorldWithCheck(User().CurrentServerId, place.x, place.y);
        };
        // In a rally the place depends on the stage. During assembly a member who has arrived is
        // at the root's starting point, while one still on his way is followed on his own line.
        // Then all move as the root's one troop and stand at its target. On the way back each
        // march is followed by itself again.
        switch (march.GetMassMarchState()) {
            case EnumMassMarchStage::None:
                return march.IsMoving() ? lines.FocusMarch(march.Root()) : goTo(march.DstLocation());
            case EnumMassMarchStage::Assembly:
                return march.Stays() ? goTo(march.Root()->SrcLocation()) : lines.FocusMarch(&march);
            case EnumMassMarchStage::March: return lines.FocusMarch(march.Root());
            case EnumMassMarchStage::MarchOccupy: return goTo(march.Root()->DstLocation());
            case EnumMassMarchStage::MarchReturn: return lines.FocusMarch(&march);
        }
    }

    Ref<MarchQueueEntry> mMarch;
    // Null before the first binding, and for a target without a spec; OnClickButton therefore
    // tests it.
    const DefaultTileSpec* mTileSpec = nullptr;
    size_t mNextHero = 0;
    Ref<Node> mHeroPart;
    Ref<ItemPresenter> mHeroHead;
    Ref<AdvancedImage> mMarchIcon;
    Ref<StyledText> mMarchText, mTimeText;
    Ref<Slider> mProgress;
    Ref<StyledButton> mButton;
};

MarchQueueList::MarchQueueList() : IMainUIProperty({SceneType::BigMap}) {}

void MarchQueueList::OnBind(Binder& node) {
    node("Rows", mRows);
    node("More", mMore, [this] {
        mIsOpen = !mIsOpen;
        ShowFolding();
    });
    node("More/OpenImage", mUnfoldMark)("More/CloseImage", mFoldMark)("More/Text", mMoreText);
}

void MarchQueueList::OnInitializeComponent() {
    using March = const Ref<MarchQueueEntry>&;
    const Ptr<WorldMapSystem> world = Systems().WorldMap();
    const auto& marches = world->MarchController().MyRunningMarches;
    const auto onAdd = [this](const std::string&, March march) { ShowMarch(march); };
    const auto onReplace = [this](const std::string&, March, March march) { ShowMarch(march); };
    const auto onRemove = [this](const std::string& uuid, March) { RemoveMarch(uuid); };
    marches.ObserveAdd().Subscribe({this, onAdd}).AddTo(Disposables());
    marches.ObserveReplace().Subscribe({this, onReplace}).AddTo(Disposables());
    marches.ObserveRemove().Subscribe({this, onRemove}).AddTo(Disposables());
    // The observers report only changes, so the marches already under way are shown here.
    for (March march : marches.Items().Values()) ShowMarch(march);
}

void MarchQueueList::ShowMarch(const Ref<MarchQueueEntry>& march) {
    // A row is made only for a Uuid not yet listed; a replaced march keeps its row and its place.
    if (!mMarches.Has(march->Uuid)) mMarches.Set(march->Uuid, AddSubitemToNode<MarchQueueCell>(mRows));
    mMarches[march->Uuid]->Binding(march);
    ShowFolding();

    // On that battlefield, the list of those who stand at a point opens when he arrives there.
    const bool hasArrived = march->Stays();
    // Only arriving or marching sets the value; in other states it stays as it was.
    if (User().IsToySoldierHq() && (hasArrived || march->MarchState == EnumMarchState::StateMarch))
        ToySoldiers().ToySoldierHqNodeVisible.SetValue(hasArrived);
}

void MarchQueueList::RemoveMarch(const std::string& uuid) {
    if (const Ref<MarchQueueCell> cell = mMarches.Get(uuid)) DestoryItem(cell);
    mMarches.Remove(uuid);
    // With a row gone, a hidden one may move up into the first two and must appear.
    ShowFolding();
}

void MarchQueueList::ShowFolding() {
    // With five marches the folded list shows two rows and "3" before the label; opened, it shows
    // all five. With two or fewer the button is hidden, so the zero or negative number computed
    // for its text is never seen. mIsOpen is kept meanwhile, and holds again when a third march
    // comes.
    constexpr int32_t alwaysShown = 2;
    const RefList<MarchQueueCell> cells = mMarches.Values();
    const auto count = static_cast<int32_t>(cells.size());
    for (int32_t i = 0; i < count; ++i) cells[i]->SetActive(i < alwaysShown || mIsOpen);
    mMore->SetActive(count > alwaysShown);
    mUnfoldMark->SetActive(!mIsOpen);
    mFoldMark->SetActive(mIsOpen);
    mMoreText->SetText(mIsOpen ? Lang::GetString("135013")                                            // "Show fewer"
                               : Format("{0} {1}", count - alwaysShown, Lang::GetString("105849")));  // "More"
}
