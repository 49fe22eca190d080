/*
 * Shows how far a plane is from its next level, lets the player pick how many manuals to use, and
 * compares its attributes now with those one level up. A change of the plane's star, level,
 * experience or power runs UpdateUI, which decides whether it can rise and hands any refusal to
 * the material card. The card holds the chosen amount for SelectedAmount. After a feeding, OnFed
 * sets that amount back to zero and queues the lucky hits, which ShowHit plays in turn.
 */
#include "airforce/views/AfUpgradeLevelPanel.h"

#include "airforce/views/PlaneViewParts.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "ui/cells/InfoDetailCell.h"
#include "ui/controls/input/InputBarWithButton.h"

namespace {

struct ApUpLevelCellData : InfoDetailsInfo, IDetailsIcon, IDetailsTwoValue, IDetailsDefaultTextureBG {
    ApUpLevelCellData(const char* icon, const char* name, int32_t now, std::optional<int32_t> next)
        : IconStr(icon), NameStr(name), CurValue(now), NextValue(next) {}
    const char *IconStr, *NameStr;
    int32_t CurValue;
    std::optional<int32_t> NextValue;  // none at the highest level

    std::string GetDetailsStr() const override { return Lang::GetString(NameStr); }
    std::string GetIconStr() const override { return IconStr; }
    std::string GetFirValue() const override { return std::to_string(CurValue); }
    std::string GetSecValue() const override { return NextValue ? std::to_string(*NextValue) : ""; }
};

}  // namespace

// The manuals to use. A tap adds one more, and shows a slider for any number.
class AirplaneMaterialCard : public UIItem {
public:
    int32_t GetAmount() const { return mInputBar->Value(); }
    void Reset() { mInputBar->SetValue(0, /*forceSendNotify=*/true); }
    // Why the plane can't rise now; null if it can.
    void SetRefusal(const char* refusal) {
        // UpdateUI passes null or a literal from RefusalOf, so the bare pointer needs no owner.
        // The card is redrawn because its hint depends on the refusal too.
        mRefusal = refusal;
        ShowAmount(GetAmount());
    }

private:
    void OnBind(Binder& node) override {
        node("Card", mCard)("Card/mContainer", mPresenter)("Card/lblNumber", mAmount)("mInputBar", mInputBar);
        node("Hint", mHint);
    }

    void OnInitializeComponent() override {
        ItemInfo& manuals = PlaneViews::Item(AIR_PLANE_UPGRADE_ITEM);
        mPresenter->SetSize({80, 80});
        mPresenter->SetContext(&manuals, EnumPresenterStyle::BorderIconOnlyStyle);
        const auto onTap = [this] {
            if (mRefusal) return PlaneViews::Tell(mRefusal);
            mInputBar->AddValue();
        };
        mPresenter->SetClickListener({this, onTap});
        mInputBar->SetValueChangedLisenter({this, &AirplaneMaterialCard::ShowAmount});
        const auto followBag = [this] {
            // The new range has to be in place before the amount is set. The notification is
            // forced because the label also shows the count: with 3 chosen, going from 10 to 12
            // manuals must turn "3/10" into "3/12".
            mInputBar->SetValueRange(0, Owned());
            mInputBar->SetValue(GetAmount(), /*forceSendNotify=*/true);
        };
        manuals.Count.Subscribe({this, followBag}).AddTo(Disposables());
    }

    static int32_t Owned() { return Bag().GetItemCount(AIR_PLANE_UPGRADE_ITEM); }

    // Redraws the card from the amount and the bag. With 12 manuals and none chosen, the hint
    // shows and the slider is hidden; a tap makes the amount 1 and the two swap. A single manual
    // needs no "1/1", and with no manuals the card goes and the hint stays.
    void ShowAmount(int32_t amount) {
        mCard->SetActive(Owned() > 0);
        mInputBar->SetActive(amount > 0);
        mPresenter->SetSelectAble(amount > 0);
        mAmount->SetActive(Owned() > 1);
        mAmount->SetText(Format("{0}/{1}", amount, Owned()));
        mHint->SetActive(amount == 0);
        mHint->SetText(Lang::GetString(HintKey()));
    }

    const char* HintKey() const {
        if (mRefusal) return mRefusal;
        return Owned() > 0 ? "airplane_choose_manuals" : "airplane_equippart_notenough";
    }

    Ref<Node> mCard;
    Ref<ItemPresenter> mPresenter;
    Ref<StyledText> mAmount, mHint;
    Ref<InputBarWithButton> mInputBar;
    const char* mRefusal = nullptr;
};

void AfUpgradeLevelPanel::SetData(const Ref<AirplaneInfo>& plane) {
    mPlane = plane;
    ClearDisposable();
    const AirplaneSyncInfo& sync = plane->SyncInfo;
    for (const auto* value : {&sync.Star, &sync.Level, &sync.Exp, &sync.AirplanePower})
        value->Subscribe({this, &AfUpgradeLevelPanel::UpdateUI}).AddTo(Disposables());
}

// Doesn't check that the plane is really stopped, so ask only when it is. Below AIR_PLANE_STAR_MAX
// another star would raise the limit.
const char* AfUpgradeLevelPanel::RefusalOf(const AirplaneInfo& plane) {
    // "The plane has reached its highest level.", "Give the plane another star first."
    return plane.SyncInfo.Star.Value() >= AIR_PLANE_STAR_MAX ? "airplane_lv_max2" : "airplane_lv_max";
}

int32_t AfUpgradeLevelPanel::SelectedAmount() const { return mMaterial->GetAmount(); }

void AfUpgradeLevelPanel::OnFed(const std::vector<int32_t>& hits) {
    mMaterial->Reset();
    // Read before the new hits are added: if one is on show, its timer will reach them, and
    // calling ShowHit now would start that one again.
    const bool isPlaying = !mHits.empty();
    std::ranges::copy_if(hits, std::back_inserter(mHits), [](int32_t multiplier) { return multiplier != 1; });
    if (!isPlaying) ShowHit();
}

void AfUpgradeLevelPanel::OnBind(Binder& node) {
    node("NodeExp", mExpBar)("NodeExp/Text", mExp)("LabelCrit", mLuckyHit);
    node("TableView", mAttributes)("NodeMaterial", mMaterial);
}

void AfUpgradeLevelPanel::UpdateUI() {
    const AirplaneInfo& plane = *mPlane;
    const int32_t id = plane.Config.ID, level = plane.SyncInfo.Level.Value(), exp = plane.SyncInfo.Exp.Value();
    const int32_t needed = Plane_UpgradeConfig::GetAirplaneExpByLevel(id, level);
    // The plane stops without a row for its star, at that star's level limit, or where no
    // experience is set for the level. The last test also keeps the bar's division from a zero
    // divisor.
    const bool canRise = plane.StarRow() && level < plane.StarRow()->Max_Lv && needed > 0;
    mExp->SetText(canRise ? Format("{0:N0}/{1:N0}", exp, needed) : Lang::GetString("herolevel_max"));
    mExpBar->SetValue(canRise ? static_cast<float>(exp) / needed : 0);
    mMaterial->SetRefusal(canRise ? nullptr : RefusalOf(plane));

    const int32_t power = plane.SyncInfo.AirplanePower.Value();
    // The difference is added to the present power: 5000, with 1200 in the table for this level
    // and 1350 for the next, gives 5150. A negative difference is counted as 0 in the row below.
    const int32_t gain = Plane_UpgradeConfig::GetAirplanePowerByLevel(id, level + 1) -
                         Plane_UpgradeConfig::GetAirplanePowerByLevel(id, level);
    const PlaneAttributeInfo now = plane.GetPlaneAttribute(plane.GetPilotInfoList());
    const PlaneAttributeInfo next = plane.GetPlaneAttribute(plane.GetPilotInfoList(), /*getNextLevel=*/true);
    const auto attributeRow = [canRise](const char* icon, const char* name, int32_t before, int32_t after) {
        return Make<ApUpLevelCellData>(icon, name, before, canRise ? std::optional(after) : std::nullopt);
    };
    const RefList<InfoDetailsInfo> rows = {
        attributeRow("hero_power_icon", "105034", power, power + std::max(gain, 0)),  // "Power"
        attributeRow("airplane_defence", "airplane_def_title", now.Defense, next.Defense),
        attributeRow("icon_hero_dps", "airplane_atk_title", now.Attack, next.Attack),
        attributeRow("airplane_speed", "airplane_spd_title", now.Speed, next.Speed),
    };
    ShowRows<InfoDetailCell>(mAttributes, rows);
}

// The hit on show stays at the front of mHits until its time is up, which is how OnFed knows that
// one is playing. An empty queue clears the label and ends the chain.
void AfUpgradeLevelPanel::ShowHit() {
    mLuckyHit->SetText(mHits.empty() ? "" : Lang::GetString(1649889, mHits.front()));  // "Lucky hit x{0}!"
    if (mHits.empty()) return;
    mLuckyHit->GetNode()->SetLocalScale({0, 0, 1});
    Tween::Scale(mLuckyHit->GetNode(), Vector3::One, 0.3);
    const auto showNextHit = [this] {
        mHits.pop_front();
        ShowHit();
    };
    // Longer than the 0.3 of the scaling, so a hit reaches full size before the next replaces it.
    mNextHit = Timer::After(0.5, {this, showNextHit});
}
