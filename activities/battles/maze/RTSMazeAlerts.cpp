/*
 * Fills the windows that open over the maze. Two of them have a static Open, which creates the
 * window and then hands it its data; the other two read the maze's controller themselves once they
 * are initialized. A chosen chest offer goes back through the same controller, whose callback
 * closes the window.
 */
#include "activities/battles/maze/RTSMazeAlerts.h"

#include "activities/battles/maze/MazeMapController.h"
#include "activities/battles/maze/RTSMazeActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "battle/modes/RTSWoundedHeroCell.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"

namespace Maze {

namespace {

// Dereferences both steps unchecked, so the activity and its controller must exist while these
// windows are in use.
MazeMapController& TheMaze() { return *GetActivity<RTSMazeActivity>()->MapController; }

}  // namespace

// ---- a battle ----

void RTSMazeStartAdventureView::Open(const HeroCards& enemies, Callback<> onStart) {
    const auto view = OpenAlert<RTSMazeStartAdventureView>();
    // The button is bound by now, but its lambda reads mOnStart at the tap, so setting it here is
    // in time.
    view->mOnStart = std::move(onStart);
    view->ShowItems<ItemPresenter>(view->mEnemies, enemies, [](ItemPresenter& card, const Ref<HeroCardInfo>& hero) {
        constexpr float cardSide = 100;
        card.SetContext(hero);
        card.SetContextScaleSize({cardSide, cardSide});
    });
}

// Its button needn't close the window: the battle's scene does.
void RTSMazeStartAdventureView::OnBind(Binder& node) {
    node("mContent", mEnemies)("mStartBtn", [this] { mOnStart(); });
}

// ---- buffs ----

class RTSMazeBuffItem : public UIItem {
public:
    Callback<> OnClickBuffItemBlock;

    void Binding(const RTSMazeBuffItemModel& buff) {
        const auto row = Rts_Maze_BuffConfig::GetDataById(static_cast<int32_t>(buff.BuffType));
        // An unknown type leaves the picture and both texts untouched.
        if (!row) return;
        mIcon->SetHotImageId(std::string(row->Icon));
        mName->SetText(Lang::GetString(row->Name));
        // A text of "Attack +" and a value of 15 give "Attack +15%".
        mEffect->SetText(Format("{0}{1}%", Lang::GetString(row->Desc), buff.BuffValue));
    }
    void SetBuffActiveBg(bool active) { mActiveFrame->SetActive(active); }

private:
    void OnBind(Binder& node) override {
        node("mBuffActiveBg", mActiveFrame)("mBuffIcon", mIcon);
        node("Texts/mBuffNameLb", mName)("Texts/mBuffNameDescLb", mEffect);
        node("", [this] { OnClickBuffItemBlock(); });
    }

    Ref<Node> mActiveFrame;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName, mEffect;
};

void RTSMazeBuffSelectView::Open(const std::vector<RTSMazeBuffItemModel>& buffs, const Ref<MazeMapRoadModel>& chest) {
    const auto view = OpenAlert<RTSMazeBuffSelectView>();
    // Kept for ChooseBuff, which must name the chest along with the offer.
    view->mChest = chest;
    // The window owns these items, so a Ref to it in their callbacks would form a cycle; hence the
    // raw pointer.
    view->ShowItems<RTSMazeBuffItem>(
        view->mBuffs, buffs, [view = view.Raw()](RTSMazeBuffItem& item, const RTSMazeBuffItemModel& buff) {
            item.Binding(buff);
            item.OnClickBuffItemBlock = {view, [view, item = &item, id = buff.Id] { view->ChooseBuff(*item, id); }};
        });
}

void RTSMazeBuffSelectView::OnBind(Binder& node) { node("mBuffNode", mBuffs); }

void RTSMazeBuffSelectView::ChooseBuff(RTSMazeBuffItem& chosen, int32_t buffId) {
    // Visiting all items also takes the highlight off an earlier choice, after a question that was
    // declined.
    for (const Ref<RTSMazeBuffItem>& item : ItemsOf<RTSMazeBuffItem>(mBuffs))
        item->SetBuffActiveBg(item.Raw() == &chosen);
    const auto take = [this, buffId] {
        // The window stays open until the command calls back.
        TheMaze().SendSelectBoxXiangCmd(mChest, buffId, {this, [this] { CloseAlert(); }});
    };
    // "Take this? The others are lost."
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("secret_exploration_22"), {this, take});
}

void RTSMazeBuffView::OnBind(Binder& node) { node("m_listContainer", mRows); }
void RTSMazeBuffView::OnInitializeComponent() { ShowRows<RTSMazeBuffItem>(mRows, TheMaze().Rts->BuffDatas); }

// ---- heroes ----

void RTSMazeHeroPoolView::OnBind(Binder& node) { node("m_listContainer", mRows); }
void RTSMazeHeroPoolView::OnInitializeComponent() {
    ShowRows<RTSWoundedHeroCell>(mRows, TheMaze().Rts->GetAllHeroData());
}

}  // namespace Maze
