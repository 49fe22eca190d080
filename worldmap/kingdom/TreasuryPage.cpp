// The throne's treasury: what it holds, what came and went, and what the king gives to players.

#include "alliance/core/AllianceCommon.h"
#include "alliance/views/AllianceViewParts.h"
#include "config/types/ResourceType.h"
#include "player/config/DataConfigModel.h"
#include "player/controllers/SearchDataProvider.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/SlideBars.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/kingdom/KingPickers.h"
#include "worldmap/kingdom/throne/ThroneTabs.h"

using Kingdom::TheThrone;

namespace {

using Resource = EnumWorldResourceType;

// What the treasury holds. Assets call wood paint, food plastic, iron battery and stone metal.
struct TreasuryKind {
    Resource Type;
    // Parts of node paths: Node for the amounts on the page and in its records, Slider for the
    // sliders of the giving view.
    const char *Node, *Slider;
};
// The order here is the shared index of the resources. The amount texts, the sliders and mChosen
// are all filled and read by position in this table, so a new resource is added here and needs its
// nodes in all three prefabs.
constexpr TreasuryKind treasuryKinds[] = {{Resource::Wood, "ResPaint", "wood"},
                                          {Resource::Food, "ResPlastic", "food"},
                                          {Resource::Iron, "ResBattery", "iron"},
                                          {Resource::Stone, "ResMetal", "stone"}};

class BigThroneResourceRecordCell : public UIItem {
public:
    void Binding(const Ref<ResRecordModel>& record) {
        // Both sides of a tax, paid and received, are shown in red; the other records are white.
        const bool isTax =
            record->Type == EnumRecordTypeEnum::PAY_TAX || record->Type == EnumRecordTypeEnum::ACCEPT_TAX;
        const TextStyleEnum style = isTax ? TextStyleEnum::New_Red_Small_ : TextStyleEnum::KEL_White_Small_;
        mRecordText->SetText(GetDesc(*record));
        mRecordText->SetStyle(style);
        for (size_t i = 0; i < mAmounts.size(); ++i) {
            mAmounts[i]->SetText(Format("{0:N0}", AmountIn(*record, treasuryKinds[i].Type)));
            mAmounts[i]->SetStyle(style);
        }
    }

private:
    // Adds up all parts of one type, so a resource listed twice counts in full and one that is
    // missing gives 0.
    static int64_t AmountIn(const ResRecordModel& record, Resource type) {
        int64_t amount = 0;
        for (const Ref<ResNumModel>& part : record.ResNumModels)
            if (part->Type == type) amount += part->Num;
        return amount;
    }

    static std::string GetDesc(const ResRecordModel& record) {
        const std::string time = TimeHelper::GetGameSampleTimeString(
            static_cast<double>(TimeHelper::Utc2LocalTimeByDaylightOffset(record.Time)));
        const std::string server = AsTyped(Format("#{0}  {1}", record.SId, record.SName));
        switch (record.Type) {
            // "{0}  Collected"
            case EnumRecordTypeEnum::COLLECT_RESOURCE: return Lang::GetString("throneopt_record_title1", time);
            case EnumRecordTypeEnum::REWARD:
                return Lang::GetString("throneopt_record_title2", time,  // "{0}  {1} has given {2}"
                                       AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(record.MAbbr, record.MName)),
                                       AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(record.PAbbr, record.PName)));
            // "{0}  Paid to {1}"
            case EnumRecordTypeEnum::PAY_TAX: return Lang::GetString("throneopt_record_title3", time, server);
            case EnumRecordTypeEnum::ACCEPT_TAX:
                return Lang::GetString("throneopt_record_title4", time, server);  // "{0}  Paid by {1}"
            // A record of another type keeps its row and its amounts, only without a description.
            default: return "";
        }
    }

    void OnBind(Binder& node) override {
        node("RecordDesc", mRecordText);
        // Adds an empty slot for each resource and binds it at once, which keeps mAmounts in the
        // order of treasuryKinds.
        for (const TreasuryKind& kind : treasuryKinds)
            node(Format("Amounts/{0}/{0}Num", kind.Node), mAmounts.emplace_back());
    }

    Ref<StyledText> mRecordText;
    RefList<StyledText> mAmounts;
};

class BigThroneResourceView : public BigThroneTab {
public:
    // Sets what depends on the king at once and only asks for the contents. The amounts and
    // records follow when the model reports that it was parsed, which calls RefreshView.
    void Fill() override {
        const bool isKing = TheThrone().IsOfficerKingAndInLookSelfServer();
        mGiveButton->SetActive(isKing);
        mOnlyKingHint->SetActive(!isKing);
        TheThrone().SendResourceInfo();
    }

private:
    void OnBind(Binder& node) override {
        node("ResLayer/ResTitle", mShareText);
        for (const TreasuryKind& kind : treasuryKinds)
            node(Format("ResLayer/Amounts/{0}/{0}Num", kind.Node), mAmounts.emplace_back());
        // The model is looked up at the click, not when the button is bound.
        node("ResLayer/ResButton", mGiveButton,
             [] { Alliances::System().ShowThroneResourceView(TheThrone().ThroneResourceModel); });
        node("ResLayer/ResGiveDesc", mOnlyKingHint);
        node("RecordScroll", mTable);
    }

    void OnInitializeComponent() override {
        const auto refresh = [this](bool isParsed) {
            // After a failed parse the page keeps showing its earlier numbers.
            if (isParsed) RefreshView();
        };
        // Subscribed once for the view's life rather than in Fill, where each new call would add
        // another subscription.
        TheThrone().ThroneResourceModel->ModelParsed.Subscribe({this, refresh}).AddTo(Disposables());
    }

    void RefreshView() {
        const ThroneResourceModel& treasury = *TheThrone().ThroneResourceModel;
        mShareText->SetText(Lang::GetString("throneopt_box_desc", Format("<color=#95C290FF>{0}</color>", treasury.Pp)));
        for (size_t i = 0; i < mAmounts.size(); ++i)
            mAmounts[i]->SetText(Format("{0:N0}", treasury.GetResNum(treasuryKinds[i].Type)));
        ShowRows<BigThroneResourceRecordCell>(mTable, treasury.ResRecordModels);
    }

    Ref<StyledText> mShareText;
    RefList<StyledText> mAmounts;
    Ref<Node> mGiveButton, mOnlyKingHint;
    Ref<TableView> mTable;
};

// ---- for one player ----

// The four resources share one weight: a slider that would go beyond it stops before.
class BigThroneResourceGiveView : public UIActionBarBaseView {
public:
    // Set by ThroneResourceView after the view has been created, so nothing that runs during
    // creation may read it. OnClickGive is the only reader.
    std::string PlayerUuid;

private:
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("throneopt_resource_title"));
    }

    void OnBind(Binder& node) override {
        node("Up/lblPlayerLimit", mPlayersLeftText);
        node("Up/lblResourceLimit", mWeightText);
        for (const TreasuryKind& kind : treasuryKinds)
            node(Format("Center/pb_{0}/Slider", kind.Slider), mSliders.emplace_back());
        node("Bottom/mBtnConfirm", &BigThroneResourceGiveView::OnClickGive);
    }

    void OnInitializeComponent() override {
        const ThroneResourceModel& treasury = *TheThrone().ThroneResourceModel;
        // "Players who can still get something: {0}/{1}"
        mPlayersLeftText->SetText(Lang::GetString("throneopt_resource_limit1", treasury.Rpn, treasury.Mpn));
        if (treasury.Rpn == 0) mPlayersLeftText->SetColorOverride(EnumTextStyleColorOverride::Warning);
        for (size_t i = 0; i < mSliders.size(); ++i) {
            // A slider ends at the least of three: what the weight limit allows for this resource
            // alone, what the treasury holds, and what the slider's 32-bit value can take. A limit
            // of 1000 at 7 a unit allows 142; with only 100 in store the slider ends at 100.
            const int64_t maxAmount = std::min({treasury.Umw / UnitWeight(i), treasury.GetResNum(treasuryKinds[i].Type),
                                                int64_t{std::numeric_limits<int32_t>::max()}});
            mSliders[i]->SetSliderRange(0, static_cast<int32_t>(maxAmount));
            mSliders[i]->SetValue(0);
            // Attached after the range and the value are set, so that setting them up doesn't
            // count as a choice. The index is captured by value, as the loop is long over when the
            // player drags.
            mSliders[i]->SetValueChangeListener({this, [this, i](int32_t value) { OnSliderValueChanged(i, value); }});
        }
        ShowWeight();
    }

    // At least 1, because the callers divide by it; a resource with no weight in the config would
    // otherwise divide by zero.
    static int64_t UnitWeight(size_t index) {
        return std::max(Tuning().ResourcesWeight.GetResourceWeightByType(treasuryKinds[index].Type), 1);
    }
    // Computed anew from mChosen each time, so there is no running total that could drift from the
    // sliders.
    int64_t Weight() const {
        int64_t weight = 0;
        for (size_t i = 0; i < mSliders.size(); ++i) weight += mChosen[i] * UnitWeight(i);
        return weight;
    }
    void ShowWeight() {
        // "Weight: {0}/{1}"
        mWeightText->SetText(Lang::GetString("throneopt_resource_limit2", Format("{0:N0}", Weight()),
                                             Format("{0:N0}", TheThrone().ThroneResourceModel->Umw)));
    }

    // Takes the new value first and then, if the total is too heavy, takes units of this same
    // resource back; the other sliders stay as they are. Say the limit is 1000, the others weigh
    // 900 and this one goes to 20 at 7 a unit: the total of 1040 is 40 too much, which is 6 units
    // rounded up, so 14 remain and the total is 998.
    void OnSliderValueChanged(size_t index, int32_t value) {
        mChosen[index] = value;
        const int64_t tooMuch = Weight() - TheThrone().ThroneResourceModel->Umw, unit = UnitWeight(index);
        if (tooMuch > 0) {
            // Rounding down would take back 5 units in that case and leave the total at 1005,
            // still over the limit.
            const int64_t unitsTooMany = (tooMuch + unit - 1) / unit;  // rounded up
            // Stored before the slider is moved back. If SetValue reports the change to this
            // method again, that call finds the weight within the limit and goes no further.
            mChosen[index] = std::max<int64_t>(value - unitsTooMany, 0);
            mSliders[index]->SetValue(mChosen[index]);
        }
        ShowWeight();
    }

    // Refuses when no player can get anything more, whatever was chosen, and then when nothing was
    // chosen. The weight serves as the test for that, which works because every unit weighs at
    // least 1.
    void OnClickGive() {
        // "Nobody can get anything more in this reign."
        if (TheThrone().ThroneResourceModel->Rpn == 0) return ToastOf("throneopt_resource_error1");
        if (Weight() == 0) return ToastOf("throneopt_resource_error2");  // "Choose what to give first."
        RefList<ResNumModel> gift;
        // The gift lists all the resources, including those with an amount of 0.
        for (size_t i = 0; i < mSliders.size(); ++i) {
            gift.push_back(Make<ResNumModel>());
            gift.back()->Type = treasuryKinds[i].Type;
            gift.back()->Num = mChosen[i];
        }
        // The view stays open until the callback runs, and only then goes back.
        TheThrone().SendPlayerRewardCommand(PlayerUuid, gift, {this, [this] { OnKeyBack(); }});
    }

    Ref<StyledText> mPlayersLeftText, mWeightText;
    RefList<SlideBarWithButton> mSliders;  // by treasuryKinds
    // Starts at zero, as the sliders do. Both change together in OnSliderValueChanged, and this is
    // the copy that is weighed and sent.
    int64_t mChosen[std::size(treasuryKinds)] = {};
};

// ---- to whom ----

class ThroneResourceView : public PlayerOfKingdomPicker {
public:
    void ShowTreasury() { ShowPlayers(Lang::GetString("throneopt_resource_title")); }

private:
    // Asks whether the player may get something before opening the sliders. Only the uid is kept
    // for the answer, by value, since the row's player may be gone when it comes.
    void OnClickCell(const Ref<SearchResultPlayer>& player) override {
        const auto onAnswer = [uid = player->Uid](bool mayGet) {
            if (mayGet)
                UIManager::CreateActionBarView<BigThroneResourceGiveView>()->PlayerUuid = uid;
            else  // "This player can't get anything more now."
                UIManager::CreateConfirmAlert(Lang::GetString("throneopt_box_desc3"));
        };
        TheThrone().SendPlayerCheckCommand(player->Uid, {this, onAnswer});
    }
};

}  // namespace

Ref<BigThroneTab> Kingdom::TreasuryPage() { return Make<BigThroneResourceView>(); }

// The page reads the throne's current model, which is also the one that its caller gives.
void AllianceSystem::ShowThroneResourceView(const Ref<ThroneResourceModel>&) {
    // The leading :: starts the lookup outside AllianceSystem, so that no member of this name is
    // taken for the view.
    Alliances::OpenView<::ThroneResourceView>()->ShowTreasury();
}
