#include "airforce/views/AirplaneUpgradeView.h"

#include <deque>
#include <optional>

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "airforce/views/PlaneViewParts.h"
#include "effects/GameEffectSpec.h"
#include "engine/anim/Tween.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "progression/purchases/PackOffers.h"
#include "ui/cells/EffectItems.h"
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

// The manuals to use. A tap adds one more, and shows a slider for any number.
class AirplaneMaterialCard : public UIItem {
public:
    int32_t GetAmount() const { return mInputBar->Value(); }
    void Reset() { mInputBar->SetValue(0, /*forceSendNotify=*/true); }
    // Why the plane can't rise now; null if it can.
    void SetRefusal(const char* refusal) {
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
            mInputBar->SetValueRange(0, Owned());
            mInputBar->SetValue(GetAmount(), /*forceSendNotify=*/true);
        };
        manuals.Count.Subscribe({this, followBag}).AddTo(Disposables());
    }

    static int32_t Owned() { return Bag().GetItemCount(AIR_PLANE_UPGRADE_ITEM); }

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

// ---- what a star grants ----

constexpr struct StarBonus {
    GameEffect Effect;
    const char *Icon, *Value;
    int32_t Title, Description;
} starBonuses[] = {
    // "Board cells", "Pilot seats", "Research bonus", "Series bonus"
    {GameEffect::PLANE_ADD_VACANCY, "airplane_star_skill1", "+{0}", 164978, 164979},
    {GameEffect::PLANE_UNLOCK_DRIVER_VACANCY, "airplane_star_skill2", "+{0}", 164980, 164981},
    {GameEffect::ADD_AIR_FORCE_SCIENCE_EFFECT, "airplane_star_skill3", "{0}%", 164982, 164983},
    {GameEffect::ADD_AIR_FORCE_EQUIP_EFFECT, "airplane_star_skill4", "{0}%", 164984, 164985},
};

class AfUpgradeStarAttrCell : public UIItem {
public:
    void SetData(const StarBonus& bonus, int32_t value, bool isAttained) {
        mBonus = &bonus;
        mIcon->SetHotImageId(bonus.Icon);
        ImageExtension::SetGrayForUI(mIcon, !isAttained);
        mValue->SetText(Format(bonus.Value, value));
    }

private:
    void OnBind(Binder& node) override {
        node("SprIcon", mIcon)("LblValue", mValue)("", [this] {
            std::string value = mValue->GetText();
            std::erase(value, '+');
            PlaneViews::Explain(Lang::GetString(mBonus->Title), Lang::GetString(mBonus->Description, value));
        });
    }

    const StarBonus* mBonus = nullptr;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mValue;
};

class AirplaneUpgradeStarCell : public UIItem {
public:
    void SetData(const Plane_UpstarConfigLine& line, int32_t star, bool isNew) {
        const bool isAttained = star >= line.Star;
        mTitle->SetText(Lang::GetString("star_num", line.Star));
        mState->SetText(Lang::GetString(isAttained ? "airplane_star_attained" : "airplane_star_not_attained"));
        mState->SetColorOverride(isAttained ? EnumTextStyleColorOverride::Green : EnumTextStyleColorOverride::Gray);
        mStar->SetHotImageId(isAttained ? "hv_star_new" : "hv_star_gray_new");
        std::vector<const StarBonus*> bonuses;
        for (const StarBonus& bonus : starBonuses)
            if (std::ranges::count(line.Effect, static_cast<int32_t>(bonus.Effect))) bonuses.push_back(&bonus);
        ShowItems<AfUpgradeStarAttrCell>(mBonuses, bonuses, [&](AfUpgradeStarAttrCell& cell, const StarBonus* bonus) {
            cell.SetData(*bonus, line.TryGetEffectValue(static_cast<int32_t>(bonus->Effect)), isAttained);
        });
        RemoveSubitemsFromNode(mStar->GetNode());
        // The new star lights up.
        if (isNew && star == line.Star) AddSubitemToNode<E_AirplaneUpgradeStarCell_dianliang>(mStar->GetNode());
    }

private:
    void OnBind(Binder& node) override {
        node("mSprLight", mStar)("AttrList", mBonuses);
        node("NodeInfo/mLabelStage", mTitle)("NodeInfo/mLabelStatus", mState);
    }

    Ref<UIHotImage> mStar;
    Ref<StyledText> mTitle, mState;
    Ref<Node> mBonuses;
};

// "The plane has reached its highest level.", "Give the plane another star first."
const char* RefusalOf(const AirplaneInfo& plane) {
    return plane.SyncInfo.Star.Value() >= AIR_PLANE_STAR_MAX ? "airplane_lv_max2" : "airplane_lv_max";
}

bool IsNewToolOffered() { return Tuning().Switch.ClientSwitches.AlloyLinkagePaidSwitch; }

}  // namespace

// ---- levels ----

class AfUpgradeLevelPanel : public UIItem {
public:
    void SetData(const Ref<AirplaneInfo>& plane) {
        mPlane = plane;
        const AirplaneSyncInfo& sync = plane->SyncInfo;
        for (const auto* value : {&sync.Star, &sync.Level, &sync.Exp, &sync.AirplanePower})
            value->Subscribe({this, &AfUpgradeLevelPanel::UpdateUI}).AddTo(Disposables());
    }

    int32_t SelectedAmount() const { return mMaterial->GetAmount(); }

    void OnFed(const std::vector<int32_t>& hits) {
        mMaterial->Reset();
        const bool isPlaying = !mHits.empty();
        std::ranges::copy_if(hits, std::back_inserter(mHits), [](int32_t multiplier) { return multiplier != 1; });
        if (!isPlaying) ShowHit();
    }

private:
    void OnBind(Binder& node) override {
        node("NodeExp", mExpBar)("NodeExp/Text", mExp)("LabelCrit", mLuckyHit);
        node("TableView", mAttributes)("NodeMaterial", mMaterial);
    }

    void UpdateUI() {
        const AirplaneInfo& plane = *mPlane;
        const int32_t id = plane.Config.ID, level = plane.SyncInfo.Level.Value(), exp = plane.SyncInfo.Exp.Value();
        const int32_t needed = Plane_UpgradeConfig::GetAirplaneExpByLevel(id, level);
        const bool canRise = plane.StarRow() && level < plane.StarRow()->Max_Lv && needed > 0;
        mExp->SetText(canRise ? Format("{0:N0}/{1:N0}", exp, needed) : Lang::GetString("herolevel_max"));
        mExpBar->SetValue(canRise ? static_cast<float>(exp) / needed : 0);
        mMaterial->SetRefusal(canRise ? nullptr : RefusalOf(plane));

        const int32_t power = plane.SyncInfo.AirplanePower.Value();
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

    void ShowHit() {
        mLuckyHit->SetText(mHits.empty() ? "" : Lang::GetString(1649889, mHits.front()));  // "Lucky hit x{0}!"
        if (mHits.empty()) return;
        mLuckyHit->GetNode()->SetLocalScale({0, 0, 1});
        Tween::Scale(mLuckyHit->GetNode(), Vector3::One, 0.3);
        const auto showNextHit = [this] {
            mHits.pop_front();
            ShowHit();
        };
        mNextHit = Timer::After(0.5, {this, showNextHit});
    }

    Ref<AirplaneInfo> mPlane;
    Ref<Slider> mExpBar;
    Ref<StyledText> mExp, mLuckyHit;
    Ref<TableView> mAttributes;
    Ref<AirplaneMaterialCard> mMaterial;
    std::deque<int32_t> mHits;  // multipliers of lucky hits; the first is shown
    SerialDisposable mNextHit;
};

// ---- stars ----

class AfUpgradeStarPanel : public UIItem {
public:
    Ref<NeedItemList> Cost;
    bool UseNewTool = false;  // the second way to pay

    void SetData(const Ref<AirplaneInfo>& plane) {
        mPlane = plane;
        mShownStar = plane->SyncInfo.Star.Value();
        plane->SyncInfo.Star.Subscribe({this, &AfUpgradeStarPanel::ShowStar}).AddTo(Disposables());
    }

private:
    void OnBind(Binder& node) override {
        node("Stars/Viewport/Content", mContent)("NodeBottom/PartList", Cost);
        node("NodeBottom/ExchangeBtn", mExchangeButton, [this] {
            UseNewTool = !UseNewTool;
            UpdateNeedItems();
        });
    }

    void ShowStar(int32_t star) {
        const bool isNew = std::exchange(mShownStar, star) != star;
        std::vector<const Plane_UpstarConfigLine*> lines;
        for (int32_t each = AIR_PLANE_STAR_MAX; each > 1; --each)  // every plane has the first star
            if (const auto line = Plane_UpstarConfig::GetLineDataByIDAndStar(mPlane->Config.ID, each))
                lines.push_back(line.Raw());
        ShowItems<AirplaneUpgradeStarCell>(mContent, lines,
                                           [=](AirplaneUpgradeStarCell& cell, const Plane_UpstarConfigLine* line) {
                                               cell.SetData(*line, star, isNew);
                                           });
        UpdateNeedItems();
    }

    void UpdateNeedItems() {
        const auto row = mPlane->StarRow();
        const std::vector<std::string_view> ways = Split(row ? row->Need_Item : "", '#');
        const bool hasChoice = IsNewToolOffered() && ways.size() > 1 && !ways[1].empty();
        UseNewTool &= hasChoice;
        mExchangeButton->SetActive(hasChoice);
        Cost->SetCost(ways.empty() ? "" : ways[UseNewTool ? 1 : 0]);
    }

    Ref<AirplaneInfo> mPlane;
    Ref<Node> mContent, mExchangeButton;
    int32_t mShownStar = 0;
};

// ---- the window ----

void AirplaneUpgradeView::Open(const Ref<AirplaneInfo>& plane, EnumAirplaneUpgradeTab tab) {
    UIManager::CreateActionBarView<AirplaneUpgradeView>(ViewLayer::ActionBarView, /*isFullScreen=*/true)
        ->SetData(plane, tab);
}

void AirplaneUpgradeView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }

void AirplaneUpgradeView::OnBind(Binder& node) {
    node("NodeTop", mStage)("NodeTop/Rank", mRank)("NodeTab", mTabs);
    node("LevelPanel", mLevelPanel)("LevelPanel/mLblBuffEffect", mBonusText)("StarPanel", mStarPanel);
    node("LevelPanel/BtnUpLevel", &AirplaneUpgradeView::OnClickBtnUpLevel);
    node("StarPanel/BtnUpStar", &AirplaneUpgradeView::OnClickBtnUpStar);
}

void AirplaneUpgradeView::SetData(const Ref<AirplaneInfo>& plane, EnumAirplaneUpgradeTab tab) {
    mPlane = plane;
    ActionProvider->SetTitle(plane->Name());
    mStage->SetData(plane);
    mRank->SetData(plane);
    mLevelPanel->SetData(plane);
    mStarPanel->SetData(plane);
    mTabs->InitTabs({Lang::GetString("airplane_tab_level"), Lang::GetString("airplane_tab_stars")},
                    static_cast<int32_t>(tab));
    mTabs->onTabChanged.AddListener({this, &AirplaneUpgradeView::ShowTab});
    ShowTab(static_cast<int32_t>(tab));
}

void AirplaneUpgradeView::ShowTab(int32_t tab) {
    const bool isStar = EnumAirplaneUpgradeTab{tab} == EnumAirplaneUpgradeTab::UpStar;
    mLevelPanel->SetActive(!isStar);
    mStarPanel->SetActive(isStar);
    if (!isStar) ShowEventBonus();
}

// An event may make manuals worth more. Only shown, as the server counts their points; nothing of ours gives this
// effect.
void AirplaneUpgradeView::ShowEventBonus() {
    constexpr GameEffect effect = GameEffect::PLANE_UP_LEVEL_USE_RATIO_INCREASED;
    const float bonus = IsActivityOpen(EnumActivityEventType::kEventChristmas2020Privilege)
                            ? Systems().BuffComputation()->SumAllGameEffect(effect).FloatValue()
                            : 0;
    mBonusText->SetActive(bonus > 0);
    if (bonus > 0) mBonusText->SetText(Lang::GetString(GameEffectSpec::GetDescLangKeyByEffect(effect), bonus));
}

void AirplaneUpgradeView::OnClickBtnUpLevel() {
    const auto row = mPlane->StarRow();
    const int32_t times = mLevelPanel->SelectedAmount();
    if (!row || mPlane->IsMaxLv(/*addLv=*/0)) return PlaneViews::Tell("herolevel_max");
    if (!Bag().IsEnoughItemCount(AIR_PLANE_UPGRADE_ITEM, std::max(times, 1))) return PlaneViews::OfferManuals();
    // This comes before the choice, as the card takes no manuals then.
    if (mPlane->SyncInfo.Level.Value() >= row->Max_Lv) return PlaneViews::Refuse(RefusalOf(*mPlane));
    if (times == 0) return PlaneViews::Tell("heroRankUpdate_noMaterials");
    PlaneViews::Air().CommandControl.SendUpgradePlane(mPlane, AIR_PLANE_UPGRADE_ITEM, times,
                                                      {mLevelPanel.Raw(), &AfUpgradeLevelPanel::OnFed});
}

void AirplaneUpgradeView::OnClickBtnUpStar() {
    const auto row = mPlane->StarRow();
    const NeedItemList& cost = *mStarPanel->Cost;
    if (!row || row->Star >= AIR_PLANE_STAR_MAX) return PlaneViews::Refuse("airplane_stars_full");
    if (mPlane->SyncInfo.Level.Value() < row->Max_Lv) return PlaneViews::Refuse("hero_level_need", row->Max_Lv);
    if (cost.IsFull())
        PlaneViews::Air().CommandControl.SendUpgradeStar(mPlane, cost.ItemIds(), mStarPanel->UseNewTool);
    else if (mStarPanel->UseNewTool && PlaneViews::ArePacksOffered())
        PackOffers::Show(cost.ItemIds(), "");
    else
        PlaneViews::OfferReformPack(*mPlane);
}
