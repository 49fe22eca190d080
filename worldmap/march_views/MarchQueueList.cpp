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
        WhileBound().Clear();
        mMarchModel = march;
        mTileSpec = TileSpecManager::GetSpecByTileType(march->Root()->DstTileType);
        if (!mTileSpec) return;  // he can't march to such a place

        mMarchInfo->SetText(mTileSpec->GetMarchInfoText(*march));
        if (const std::string icon = mTileSpec->GetMarchIconName(*march); !icon.empty())
            mMarchIcon->SetSprite(SpriteCollectionManager::GetSprite(icon));
        UpdateMarchTime();
        Timer::Every(1, {this, &MarchQueueCell::UpdateMarchTime}).AddTo(WhileBound());

        const int32_t hidden = mTileSpec->GetHideFlag(*march);
        // An explorer goes without heroes, and can't be called back.
        const bool isExplorer = march->MarchMethod == EnumMarchMethodType::MethodSinglePVP;
        // In a rally on its way only the leader's row shows heroes.
        const bool isLed = march->MarchMethod == EnumMarchMethodType::MethodRally && !march->IsRoot();
        const std::string action = mTileSpec->GetMarchButtonText(*march);
        mButton->SetButtonText(action);
        mButton->SetActive(!isExplorer && !action.empty());
        mSlider->SetActive(!(hidden & EnumMarchQueueHideFlag::ProgressBar));
        ShowHeroHeads(!isExplorer && !isLed && !(hidden & EnumMarchQueueHideFlag::HeroHead));
    }

private:
    void OnBind(Binder& node) override {
        node("", &MarchQueueCell::OnBackgroundClicked);
        node("mHeroHead", mHeroHeadNode)("mHeroHead", mHeroHead);
        node("Information/Status/mMarchIcon", mMarchIcon)("Information/Status/mMarchInfo", mMarchInfo);
        node("Information/Time/Slider", mSlider)("Information/Time/mMatchEst", mTimeText);
        node("Button", mButton, &MarchQueueCell::OnFunctionButtonClicked);
    }

    void UpdateMarchTime() {
        const int64_t start = mTileSpec->GetMarchStartTime(*mMarchModel),
                      end = mTileSpec->GetMarchEndTime(*mMarchModel);
        const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
        mTimeText->SetText(mTileSpec->GetMarchTimeText(*mMarchModel, double(start), double(end), double(now)));
        mSlider->SetValue(TroopParts::Progress(end - now, end - start));
    }

    void ShowHeroHeads(bool wanted) {
        constexpr double secondsOfAHead = 10;
        const size_t heroes = mMarchModel->HeroeIds.size();
        mHeroHeadNode->SetActive(wanted && heroes > 0 && !TroopParts::Switches().TowerDefence_HideHeroSwitch);
        if (!mHeroHeadNode->IsActive()) return;
        mHeroHead->SetClickActive(false);
        mHeroHead->SetContextScaleSize({64, 64});
        ChangeHeroHeadSlideShow();
        if (heroes > 1)
            Timer::Every(secondsOfAHead, {this, &MarchQueueCell::ChangeHeroHeadSlideShow}).AddTo(WhileBound());
    }

    void ChangeHeroHeadSlideShow() {
        const std::vector<std::string>& heroes = mMarchModel->HeroeIds;
        if (mHeroHeadIndex >= heroes.size()) mHeroHeadIndex = 0;
        if (const Ref<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(heroes[mHeroHeadIndex++]))
            mHeroHead->SetContext(hero, EnumPresenterStyle::NormalStyle);
    }

    void OnFunctionButtonClicked() {
        if (mTileSpec && !BigMapLayer::IsCovered()) mTileSpec->ProcessMarchButtonClick(mMarchModel);
    }

    // Moves the view to the troop's place, or follows the troop while it moves.
    void OnBackgroundClicked() {
        if (BigMapLayer::IsCovered()) return;
        MarchQueueEntry& march = *mMarchModel;
        MarchLineManager& lines = march.System.MarchController().MarchLineManager;
        const auto goTo = [&](RapidVector2Int place) {
            march.System.EnterWorldWithCheck(User().CurrentServerId, place.x, place.y);
        };
        switch (march.GetMassMarchState()) {
            case EnumMassMarchStage::None:
                return march.IsMoving() ? lines.FocusMarch(march.Root()) : goTo(march.DstLocation());
            case EnumMassMarchStage::Assembly:
                return march.MarchState == EnumMarchState::StateOccupy ? goTo(march.Root()->SrcLocation())
                                                                       : lines.FocusMarch(&march);
            case EnumMassMarchStage::March: return lines.FocusMarch(march.Root());
            case EnumMassMarchStage::MarchOccupy: return goTo(march.Root()->DstLocation());
            case EnumMassMarchStage::MarchReturn: return lines.FocusMarch(&march);
        }
    }

    Ref<MarchQueueEntry> mMarchModel;
    const DefaultTileSpec* mTileSpec = nullptr;
    size_t mHeroHeadIndex = 0;
    Ref<Node> mHeroHeadNode;
    Ref<ItemPresenter> mHeroHead;
    Ref<AdvancedImage> mMarchIcon;
    Ref<StyledText> mMarchInfo, mTimeText;
    Ref<Slider> mSlider;
    Ref<StyledButton> mButton;
};

MarchQueueList::MarchQueueList() : IMainUIProperty({SceneType::BigMap}) {}

void MarchQueueList::OnBind(Binder& node) {
    node("Rows", mRows);
    node("More", mMore, [this] {
        mIsOpen = !mIsOpen;
        UpdateShowMoreQueue();
    });
    node("More/OpenImage", mOpenImage)("More/CloseImage", mCloseImage)("More/Text", mMoreText);
}

void MarchQueueList::OnInitializeComponent() {
    using March = const Ref<MarchQueueEntry>&;
    const Ptr<WorldMapSystem> world = Systems().WorldMap();
    const auto& marches = world->MarchController().MyRunningMarches;
    const auto onAdd = [this](const std::string&, March march) { AddOrUpdateMarchCell(march); };
    const auto onReplace = [this](const std::string&, March, March march) { AddOrUpdateMarchCell(march); };
    const auto onRemove = [this](const std::string& uuid, March) { RemoveMarchCell(uuid); };
    marches.ObserveAdd().Subscribe({this, onAdd}).AddTo(Disposables());
    marches.ObserveReplace().Subscribe({this, onReplace}).AddTo(Disposables());
    marches.ObserveRemove().Subscribe({this, onRemove}).AddTo(Disposables());
    for (March march : marches.Items().Values()) AddOrUpdateMarchCell(march);
}

void MarchQueueList::AddOrUpdateMarchCell(const Ref<MarchQueueEntry>& march) {
    if (!mCells.Has(march->Uuid)) mCells.Set(march->Uuid, AddSubitemToNode<MarchQueueCell>(mRows));
    mCells[march->Uuid]->Binding(march);
    UpdateShowMoreQueue();

    // On that battlefield, the list of those who stand at a point opens when he arrives there.
    const bool stands = march->MarchState == EnumMarchState::StateOccupy;
    if (User().IsToySoldierHq() && (stands || march->MarchState == EnumMarchState::StateMarch))
        ToySoldiers().ToySoldierHqNodeVisible.SetValue(stands);
}

void MarchQueueList::RemoveMarchCell(const std::string& uuid) {
    if (const Ref<MarchQueueCell> cell = mCells.Get(uuid)) DestoryItem(cell);
    mCells.Remove(uuid);
    UpdateShowMoreQueue();
}

void MarchQueueList::UpdateShowMoreQueue() {
    constexpr int32_t alwaysShown = 2;
    int32_t count = 0;
    for (const Ref<MarchQueueCell>& cell : mCells.Values()) cell->SetActive(++count <= alwaysShown || mIsOpen);
    mMore->SetActive(count > alwaysShown);
    mOpenImage->SetActive(!mIsOpen);
    mCloseImage->SetActive(mIsOpen);
    mMoreText->SetText(mIsOpen ? Lang::GetString("135013")                                            // "Show fewer"
                               : Format("{0} {1}", count - alwaysShown, Lang::GetString("105849")));  // "More"
}
