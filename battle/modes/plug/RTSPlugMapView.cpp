/*
 * Shows the short campaign's chapters on a map that scrolls, and in a second window the rewards
 * gathered so far. RTSPlugMapView asks for the chapters when it opens; SetData then fills their
 * rooms and either centres the current chapter or slides to it from the one just won.
 * RTSPlugRewardView works alike with the reward container, and moves its clock every second
 * besides. Both views draw models that belong to the system's containers, and subscribe to the
 * signal before they send their request.
 */
#include "battle/modes/plug/RTSPlugMapView.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "battle/modes/plug/RTSPlugSystem.h"
#include "config/types/GuideTarget.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "engine/ui/controls/ScrollArea.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"

namespace {

RTSPlugSystem& ShortCampaign() { return *Systems().RTSPlug(); }

}  // namespace

// ---- the chapters ----

class RTSPlugMapItem : public UIItem {
public:
    void SetData(const Ref<RTSPlugMapItemModel>& data) {
        mChapter = data;
        mNumber->SetText(std::to_string(data->ChapterId));
        // A chapter without a name key shows no name, rather than a lookup of an empty key.
        mName->SetText(data->NameKey.empty() ? "" : Lang::GetString(data->NameKey));
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(RTSPlugIconOf(data->Status)));
    }

private:
    void OnBind(Binder& node) override {
        node("mGrade", mNumber)("mName", mName)("mIcon", mIcon)("", &RTSPlugMapItem::OnClick);
    }
    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(Root(), {Idientify_Index_Enum::Rtsplugmapitem_10038100});
    }
    void OnClick() {
        switch (mChapter->Status) {
            case RTSPlugMapStatus::Pass: return ToastOf("rtsplug_chapter_won");
            // Does what the back key does, as the view under the map is the one he fights from.
            case RTSPlugMapStatus::Ing: return void(UIManager::OnKeyBack());
            // Names the chapter before this one: 4 for chapter 5. The lower bound keeps chapter 1
            // from naming a chapter 0.
            case RTSPlugMapStatus::New:
                // "Win chapter {0} first." Our game server never closes the first one.
                UIManager::CreateConfirmAlert(Lang::GetString("Hang_up_7", std::max(1, mChapter->ChapterId - 1)));
        }
    }

    Ref<RTSPlugMapItemModel> mChapter;
    Ref<StyledText> mNumber, mName;
    Ref<AdvancedImage> mIcon;
};

void RTSPlugMapView::Open() { UIManager::CreateActionBarView<RTSPlugMapView>(); }

void RTSPlugMapView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("rtsplug_map"));
}

void RTSPlugMapView::OnBind(Binder& node) { node("mScroll", mScroll)("mScroll/Viewport/mMap", mMap)("mMask", mMask); }

void RTSPlugMapView::OnInitializeComponent() {
    ShortCampaign().MapContainer.Changed.Subscribe({this, &RTSPlugMapView::SetData}).AddTo(Disposables());
    ShortCampaign().MapContainer.CmdGetPanelData();
}

// Refuses the back key while the mask is up, so that the view stays until the move has ended and
// onArrived has run.
bool RTSPlugMapView::OnKeyBack() { return !mMask->IsActive() && UIActionBarBaseView::OnKeyBack(); }

void RTSPlugMapView::SetData() {
    RTSPlugMapContainer& map = ShortCampaign().MapContainer;
    // The rooms come first, as the check for the previous chapter below looks into mRooms.
    for (const Ref<RTSPlugMapItemModel>& chapter : map.Models) ShowChapter(chapter);
    // Cleared even if no move follows, so that neither a later reply nor CheckJumpMap acts on the
    // same win again.
    const bool hasWonOne = std::exchange(map.IsJumpNextChapter, false);
    const auto current =
        std::ranges::find(map.Models, RTSPlugMapStatus::Ing, [](const auto& chapter) { return chapter->Status; });
    // Without a chapter to fight in, as when all are won, the map stays where it is.
    if (current == map.Models.end()) return;
    const int32_t chapter = (*current)->ChapterId;
    // The move needs a chapter to start from: with chapter 3 now open, it begins at 2. If the
    // reply didn't name that one, the map goes straight to its place.
    if (hasWonOne && mRooms.contains(chapter - 1)) return MoveToNextChapter(chapter);
    mMap->SetAnchoredPosition(PositionFor(chapter));
}

// The house has a room for each chapter that the game knows.
void RTSPlugMapView::ShowChapter(const Ref<RTSPlugMapItemModel>& chapter) {
    // A reference into the map, which makes an empty entry on first use. Later replies find the
    // room there and just refresh it.
    Ref<RTSPlugMapItem>& item = mRooms[chapter->ChapterId];
    if (!item)
        if (Ptr<Node> place = mMap->Find(Format("Pos{0}", chapter->ChapterId)))
            item = AddSubitemToNode<RTSPlugMapItem>(place);
    // A chapter without a place on the map keeps its empty entry and isn't drawn.
    if (item) item->SetData(chapter);
}

Vector2 RTSPlugMapView::PositionFor(int32_t chapter) const {
    Ptr<Node> place = mMap->Find(Format("Pos{0}", chapter));
    // An unknown place gives the present position, so the map doesn't move.
    if (!place) return mMap->AnchoredPosition();
    // Across a window of 640, a place at 1500 on a map of 2000 gives 320 - 1500 = -1180, which is
    // within the limits of -1360 and 0. A place at 1900 would give -1580 and is held at -1360, and
    // one at 100 would give 220 and is held at 0.
    const Vector2 window = mScroll->Viewport()->Size(), middle = window * 0.5f - place->AnchoredPosition();
    const Vector2 atFarEnd = window - mMap->Size();  // further on, the map would leave a part of the window empty
    // For a map smaller than the window the far end is positive. The minimum turns it into 0, so
    // both limits are 0 and stay in order for the clamp.
    return {std::clamp(middle.x, std::min(atFarEnd.x, 0.0f), 0.0f),
            std::clamp(middle.y, std::min(atFarEnd.y, 0.0f), 0.0f)};
}

// After winning a chapter he sees the way to the next one.
void RTSPlugMapView::MoveToNextChapter(int32_t chapter) {
    constexpr double secondsBefore = 1, secondsOfMove = 1;
    const auto onArrived = [this, chapter] {
        mMask->SetActive(false);
        // From here on he can open the chest that time fills.
        if (chapter == 2)
            Systems().Guide()->GuideExecutive.StartSpecificSection(Section_Index_Enum::Section_Rts_Plug_Reward);
    };
    // Raised before the delay starts, so it covers the wait as well as the move.
    mMask->SetActive(true);
    // Puts the map back at the chapter just won, so that the tween has a way to show.
    mMap->SetAnchoredPosition(PositionFor(chapter - 1));
    Tween::MoveAnchored(mMap, PositionFor(chapter), secondsOfMove)
        ->SetDelay(secondsBefore)
        ->OnComplete({this, onArrived});
}

// ---- what the time has brought ----

namespace {

class RTSPlugRewardRateItem : public UIItem {
public:
    void Binding(const RTSPlugRewardModel::Rate& rate) {
        constexpr float cardSize = 40;
        mItem->SetContext(rate.ItemInfo, EnumPresenterStyle::NoBorderIconOnlyStyle);
        mItem->SetContextScaleSize({cardSize, cardSize});
        mRate->SetText(rate.RateText);
    }

private:
    void OnBind(Binder& node) override { node("mItemIcon", mItem)("mRate", mRate); }
    Ref<ItemPresenter> mItem;
    Ref<StyledText> mRate;
};

}  // namespace

void RTSPlugRewardView::OnBind(Binder& node) {
    node("Body/mTime", mTimePassed)("Body/mRateGrid", mRates)("Body/mRewardGrid", mRewards);
    node("Body/mNoRewardTips", mNoRewardHint)("Body/mBtnConfirm", mClaimButton, &RTSPlugRewardView::OnClick);
}

void RTSPlugRewardView::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mClaimButton, {Idientify_Index_Enum::Rtsplugrewardview_10038700});
}

void RTSPlugRewardView::OnInitializeComponent() {
    ShortCampaign().RewardContainer.Changed.Subscribe({this, &RTSPlugRewardView::RefreshView}).AddTo(Disposables());
    // Moves just the clock; the rates and rewards are redrawn when the container reports a change.
    Timer::Every(1, {this, &RTSPlugRewardView::ShowTime}).AddTo(Disposables());
    ShortCampaign().RewardContainer.CmdGetData();
}

void RTSPlugRewardView::RefreshView() {
    constexpr size_t maxRates = 6, maxRewards = 8;
    constexpr float cardSize = 100;
    const RTSPlugRewardModel& model = ShortCampaign().RewardContainer.Model;
    ShowTime();
    auto rates = model.GetDisplayRateModel();
    // Cuts a list made for this call, so the model keeps all its rates.
    if (rates.size() > maxRates) rates.resize(maxRates);
    ShowItems<RTSPlugRewardRateItem>(mRates, rates);
    const ItemPresenterInfoList rewards = model.GetRewardInfos();
    mNoRewardHint->SetActive(rewards.empty());
    // Either the hint or the cards can be seen, not both.
    mRewards->SetActive(!rewards.empty());
    mRewards->SetRewards(rewards, cardSize, maxRewards);
}

void RTSPlugRewardView::ShowTime() {
    const RTSPlugRewardModel& model = ShortCampaign().RewardContainer.Model;
    const int64_t passed = (TimeHelper::GetWorldTimestampInMilliSec() - model.LastRecieveTime) / DateTime::Second;
    // LastRecieveTime is 0 until the first reply, and the difference would then be the time since
    // the epoch. A clock that runs behind the server's gives a negative value, which isn't shown
    // either.
    const bool isKnown = model.LastRecieveTime > 0 && passed > 0;
    // The clock stops at the limit: with a MaxPlugTime of 36000, 40000 seconds passed still show
    // as 36000. The smaller value is taken in 64 bits, before the cast.
    mTimePassed->SetText(isKnown ? TimeHelper::GetFullTimeStringBySeconds(
                                       static_cast<int32_t>(std::min<int64_t>(passed, model.MaxPlugTime)))
                                 : "");
    mTimePassed->SetStyle(model.IsMaxTime() ? TextStyleEnum::KEL_Yellow_W3_Normal_ : TextStyleEnum::KEL_Green_Normal_);
}

void RTSPlugRewardView::OnClick() {
    RTSPlugRewardContainer& rewards = ShortCampaign().RewardContainer;
    // "Nothing has been gathered yet."
    if (!rewards.Model.HasReward()) return void(UIManager::CreateConfirmAlert(Lang::GetString("Hang_up_5")));
    // The reply is handled by the container and not by this window, so the window can close at
    // once.
    rewards.CmdRecieveRwd();
    CloseAlert();
}
