/*
 * Fills the page of one VIP level. SetData is the entry: it notes the level and whether the player
 * has reached it, then shows the gift or the missing points and the list of privileges, and
 * subscribes to the points. The two tables have different prefabs, so some nodes exist only with
 * the old one. The button at the gift either claims it or, at a locked level, leads to the items
 * that give points.
 */
#include "progression/vip/views/VipActiveView.h"

#include "city/items/ItemTypes.h"
#include "progression/vip/VipBoxInfo.h"
#include "progression/vip/VipSystem.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace {

// One row of the list. Name is the key of a text, which the cell looks up; Value is finished text.
struct VipActiveCellModel {
    enum E_State { Normal, ActionAdd, ValueAdd } State;  // as at the level below, new, raised
    std::string Name, Value;
};

// The new ones first, then the raised ones.
std::vector<VipActiveCellModel> PrivilegesOf(int32_t levelIndex) {
    // At index 0 the level below is index -1, which has no privileges, so the whole first level is
    // listed as new.
    const auto before = VipSpec::GetVipActiveInfoDict(levelIndex - 1), now = VipSpec::GetVipActiveInfoDict(levelIndex);
    std::vector<VipActiveCellModel> rows;
    const auto add = [&](VipActiveCellModel::E_State state, const std::string& key, const VipActiveInfo& info) {
        std::string value = VipSpec::GetVipItemValueStr(key, info.Value);
        if (state == VipActiveCellModel::ActionAdd) value += " (" + Lang::GetString(162297) + ")";  // "new"
        rows.push_back({state, std::string(info.Config->Text), value});
    };
    // Three passes give the order. If the level below has wood 5 and troop 3, and this one wood
    // 10, troop 3 and gift 1, the rows are gift as new, wood with +10%, then troop. The last two
    // passes test "less" and "not less", so a key of the level below gives exactly one row.
    for (const auto& [key, info] : now)
        if (!before.Has(key)) add(VipActiveCellModel::ActionAdd, key, info);
    for (const auto& [key, info] : before)
        if (info.Value < now.Get(key).Value) add(VipActiveCellModel::ValueAdd, key, now.Get(key));
    // No level takes anything away, so "greater" never comes.
    for (const auto& [key, info] : before)
        if (info.Value >= now.Get(key).Value) add(VipActiveCellModel::Normal, key, info);
    return rows;
}

class VipActiveCell : public UIItem {
public:
    void Binding(const VipActiveCellModel& model, int32_t index) {
        // The name turns green only for a new privilege, the value for a new or a raised one.
        const auto styleOf = [](bool isBetter) {
            return isBetter ? TextStyleEnum::New_Green_Normal_ : TextStyleEnum::WhiteBlue_Normal_;
        };
        mStripe->SetActive(index % 2 == 0);
        mNewMark->SetActive(model.State == VipActiveCellModel::ActionAdd);
        mName->SetStyle(styleOf(model.State == VipActiveCellModel::ActionAdd));
        mName->SetText(Lang::GetString(model.Name));
        mValue->SetStyle(styleOf(model.State != VipActiveCellModel::Normal));
        mValue->SetText(model.Value);
    }

private:
    void OnBind(Binder& node) override {
        node("SprBG", mStripe)("NodeContent/Mark/SprIcon", mNewMark);
        node("NodeContent/LbName", mName)("NodeContent/LbValue", mValue);
    }

    Ref<Node> mStripe, mNewMark;
    Ref<StyledText> mName, mValue;
};

}  // namespace

// The pointers lead into the table itself, so they hold only as long as its rows stay in place.
// The first row is level 1, and both windows rely on that: they take a level from its index.
std::vector<const VipConfigPackLine*> VipDetailRows() {
    std::vector<const VipConfigPackLine*> rows;
    for (const VipConfigPackLine& row : VipConfigPack::DataList()) rows.push_back(&row);
    // If super levels began at 21, 20 rows would stay. The min keeps resize from growing a shorter
    // table, which would add null pointers.
    if (!VipConfigPack::IsNew() && !VipData().ShowsSVip())
        rows.resize(std::min<size_t>(rows.size(), VipData().SVipBeginLevel() - 1));
    return rows;
}

bool CheckVipActive() {
    if (VipData().IsVipActive()) return true;
    UIManager::CreateCustomConfirmAlert(Lang::GetString(103053));  // "Your VIP isn't active. Use an item that..."
    return false;
}

// The choice is made once, so that the prefab, the nodes bound in OnBind and all later checks
// agree even if the switch changes while the page is open.
VipActiveView::VipActiveView() : mIsNew(VipConfigPack::IsNew()) {
    SetAsset(mIsNew ? "vipsystem/prefab/vipactiveviewv2.assetbundle" : "vipsystem/prefab/vipactiveview.assetbundle");
}

void VipActiveView::OnBind(Binder& node) {
    node("Page/Top/LbTitleName", mTitle)("Page/EffectScroll", mPrivileges)("Page/NodeSuper", mGiftPart);
    node("Page/NodeSuper/mSuperVipState", mGiftTitle)("Page/NodeSuper/SuperReward", mGift);
    node("Page/NodeSuper/More/mSuperMoreLabel", mMissingAtGift);
    node("Page/NodeSuper/More/SuperBtnConfirm", mGiftButton, &VipActiveView::OnClickGift);
    // With the new table mMissingPart and mMissing stay unbound. Code that uses them must check
    // mIsNew first, as ShowGiftOrMissing and ShowMissingPoints do.
    if (mIsNew) return;
    // The callback is read at the click, not here, so the window can set it after the page is
    // bound.
    node("Page/Top/BtnClose", [this] { OnCloseAction(); });
    node("Page/NodeBottom", mMissingPart)("Page/NodeBottom/mMoreLabel", mMissing);
    node("Page/NodeBottom/BtnConfirm", &VipActiveView::OnClickMorePoints);
}

// A page can be given another level. The old subscriptions go first, or the box of the former
// level would still write into this page. mLevelIndex and mIsLocked must be set before the Show
// methods, which read them.
void VipActiveView::SetData(int32_t levelIndex) {
    WhileBound().Clear();
    mLevelIndex = levelIndex;
    // Index 4 is level 5: a player at level 4 finds it locked, one at level 5 doesn't.
    mIsLocked = VipData().VipLevel.Value() < levelIndex + 1;
    mTitle->SetText(Format(mIsNew ? Lang::GetString("vip_title_desc") : Lang::GetString(Lang::Vip), levelIndex + 1));
    ShowGiftOrMissing();
    ShowRows<VipActiveCell>(mPrivileges, PrivilegesOf(levelIndex));
    // This subscription is the only caller of ShowMissingPoints, which fills both texts about the
    // points.
    VipData().VipPoints.Subscribe({this, &VipActiveView::ShowMissingPoints}).AddTo(WhileBound());
}

// ---- what is missing, and the gift ----

namespace {

std::string MissingPoints(int32_t levelIndex) {
    // The ids follow each other without a gap: index 3, level 4, has the id 7003.
    const auto row = VipConfigPack::GetDataById(VipConfigPack::FirstId + levelIndex);
    // Each page has its row: the 1 is never used.
    const int64_t missing = (row ? row->Point : 1) - VipData().VipPoints.Value();
    // Points beyond the goal would make the number negative, so it stops at 0.
    return Lang::GetString("vip_need_points", NumberText(std::max<int64_t>(missing, 0), "N0"));
}

}  // namespace

void VipActiveView::ShowGiftOrMissing() {
    const RefList<VipBoxInfo>& boxes = VipData().VipBoxInfoList();
    // The list of boxes can be shorter than the table; such a level simply has no gift.
    const Ref<VipBoxInfo> box = mLevelIndex < std::ssize(boxes) ? boxes[mLevelIndex] : nullptr;
    // With the new table a level has a gift when its box holds super rewards; with the old one the
    // level number alone decides.
    const bool isSuper = box && (mIsNew ? !box->SuperRewards.empty() : box->Level() >= VipData().SVipBeginLevel());
    mGiftPart->SetActive(isSuper);
    if (isSuper) ShowGift(box);
    // On the old page the gift and the missing points exclude each other. A normal level that is
    // reached shows neither.
    if (!mIsNew) mMissingPart->SetActive(!isSuper && mIsLocked);
}

// Their number falls when he uses items that give points.
void VipActiveView::ShowMissingPoints() {
    const std::string missing = mIsLocked ? MissingPoints(mLevelIndex) : "";
    mMissingAtGift->SetText(missing);
    if (!mIsNew) mMissing->SetText(missing);
}

void VipActiveView::ShowGift(const Ref<VipBoxInfo>& box) {
    mGiftTitle->SetText(Lang::GetString("Supervip_3", box->Level()));  // "VIP {0} Gift"
    // The lambda holds its own reference to the box. When the mark changes after a claim, it
    // redraws the cards and the button together, so they can't disagree.
    const auto show = [this, box](bool isTaken) {
        constexpr float cardSide = 90;
        mGift->SetRewards(box->SuperRewards, cardSide);
        mGift->SetGot(isTaken);
        ShowGiftButton(isTaken);
    };
    box->IsGetSuperReward.Subscribe({this, show}).AddTo(WhileBound());
}

void VipActiveView::ShowGiftButton(bool isTaken) {
    // At a locked level the button leads to more points and must stay usable. At a reached one it
    // works until the gift is taken.
    mGiftButton->SetInteractable(mIsLocked || !isTaken);
    if (mIsLocked) {
        mGiftButton->SetStyle(ButtonStyleEnum::LargeButtonNormalGreen);
        mGiftButton->SetButtonText(Lang::GetString(Lang::GetMore));
    } else if (isTaken) {
        mGiftButton->SetButtonText(Lang::GetString(101312));  // "Taken"
    } else {
        mGiftButton->SetStyle(ButtonStyleEnum::LargeButtonNormalYellow);
        mGiftButton->SetButtonText(Lang::GetString(Lang::Get));
    }
}

void VipActiveView::OnClickGift() {
    // The claim needs both a reached level and running VIP time; without the time the alert of
    // CheckVipActive takes its place. The request counts levels from 1: index 3 asks for level 4.
    if (mIsLocked) return OnClickMorePoints();
    if (CheckVipActive()) VipData().CmdGetSVipReward(mLevelIndex + 1);
}

void VipActiveView::OnClickMorePoints() {
    Systems().Vip()->ShowUseToolView(EnumResItemType::ResItem_VipUpgradePoint);
    OnCloseAction();
}
