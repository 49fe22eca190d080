/*
 * Lets the player choose amounts of four resources and sends them to another player's city as a
 * march. Open first requests the receiver's data and shows the page when the reply allows trade.
 * From then on mTrades holds the chosen amounts: a slider's change is trimmed against the load of
 * the other rows, stored there, and drawn again by UpdateView. Sending reads mTrades too, not the
 * sliders. The receiver's level and place arrive through OpenResTradeView, after the page has set
 * up its limits and rows.
 */
#include "alliance/cooperation/AllianceResourceTrade.h"

#include "alliance/views/AllianceViewParts.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/resources/ResourceModel.h"
#include "config/types/ResourceType.h"
#include "effects/BuffComputationSystem.h"
#include "engine/math/Round.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/controllers/SearchDataProvider.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/SlideBars.h"
#include "ui/effects/ImageExtension.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/marches/WorldMapMarchChecker.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

namespace {

using Resource = EnumWorldResourceType;

constexpr int32_t minTradeAmount = 10;  // of at least one resource

// The load that one unit takes up. Food shares the default branch with any type not named here.
int32_t WeightOf(Resource type) {
    const ResourcesWeightModel& weights = Tuning().ResourcesWeight;
    switch (type) {
        case Resource::Wood: return weights.WoodWeight;
        case Resource::Stone: return weights.StoneWeight;
        case Resource::Iron: return weights.IronWeight;
        default: return weights.FoodWeight;
    }
}

// The city level that unlocks this resource.
int32_t LevelForResource(Resource type) {
    // Wood and food need no level, so they fall through to 0.
    const BuildingBaseModel& levels = Tuning().BuildingBase;
    if (type == Resource::Iron) return levels.K3;
    if (type == Resource::Stone) return levels.K4;
    return 0;
}

class AllianceTradeRow : public UIItem {
public:
    void Bind(Resource type, Callback<Resource, int32_t> onChange) {
        // Adds the row's resource to the slider's value, so that one handler can serve the four
        // rows.
        mSlider->SetValueChangeListener({this, [type, onChange](int32_t value) { onChange(type, value); }});
    }
    void ShowStock(int64_t stock, int32_t maxAmount) {
        mStock->SetText(std::to_string(stock));
        mSlider->SetSliderRange(0, maxAmount);
        mSlider->SetValue(0);
    }
    // Writes the amount back into the slider, so a handle dragged beyond the limit returns to what
    // was accepted.
    void ShowAmount(int32_t amount, int32_t received) {
        mSlider->SetValue(amount);
        mReceived->SetText(Format("{0:N0}", received));
    }
    void ShowLock(bool isLocked) { mLock->SetActive(isLocked); }

private:
    void OnBind(Binder& node) override {
        node("Top/Stock", mStock)("Top/Received", mReceived)("Top/Lock", mLock)("Slider", mSlider);
    }

    Ref<StyledText> mStock, mReceived;
    Ref<Node> mLock;
    Ref<SlideBarWithButton> mSlider;
};

class AllianceResourceTradeView : public UIActionBarBaseView {
public:
    AllianceResourceTradeView() { SetAsset("alliancesystem/prefab/allianceresourcetrade.assetbundle"); }

    void OpenResTradeView(const std::string& playerName, int32_t mainLevel, int64_t pointId) {
        // Must come before GetTradeTime below, which reaches the city through mPointId.
        mPointId = pointId;
        // The lock depends on the receiver's level, while OnInitializeComponent hides rows by the
        // sender's own. If K3 is 10, a receiver at level 8 gets the lock on iron.
        for (const Trade& trade : mTrades) trade.Row->ShowLock(mainLevel < LevelForResource(trade.Type));
        mReceiver->SetText(Lang::GetString(115073, AsTyped(playerName)));  // "Send to {0}"
        mSendButton->SetNumberText(TimeHelper::GetHourTimeStringBySeconds(GetTradeTime()));
    }

private:
    struct Trade {
        Resource Type;
        const char* Place;  // of its row in the template
        Ref<AllianceTradeRow> Row;
        int32_t Amount = 0;

        // Widened before multiplying: 1,000,000 units of weight 3,000 make 3,000,000,000, too much
        // for 32 bits. A weight below 1 counts as 1, as in CorrectAmount, so that both reckon the
        // same load.
        int64_t Load() const { return int64_t{Amount} * std::max(WeightOf(Type), 1); }
    };

    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(108729));  // "Trade"
    }

    void OnBind(Binder& node) override {
        for (Trade& trade : mTrades) node(trade.Place, trade.Row);
        node("Bottom/m_rateTxt", mTaxText)("Bottom/m_loadTxt", mLoadText)("m_tradePlayerTxt", mReceiver);
        node("m_btnTrade", mSendButton, &AllianceResourceTradeView::OnClickTradeBtn);
    }

    void OnInitializeComponent() override {
        BuffComputationSystem& effects = *Systems().BuffComputation();
        // The limit and the tax are needed first: the loop below derives the sliders' ranges from
        // one, and UpdateView uses both.
        mMaxLoad = effects.GetAttributeValue(AttributeType::AllianceTradeMax, 0);
        mTaxPercent = effects.GetAttributeValue(AttributeType::AllianceTradeRate, 0);
        for (Trade& trade : mTrades) {
            const int64_t stock = Resources().GetCurResourceByType(trade.Type);
            const int32_t maxByLoad = mMaxLoad / std::max(WeightOf(trade.Type), 1);
            // With a limit of 10,000, a weight of 4 and a stock of 1,800, the load would allow
            // 2,500, but the slider ends at 1,800. The minimum is taken in 64 bits and can't
            // exceed maxByLoad, so the cast loses nothing.
            trade.Row->ShowStock(stock, static_cast<int32_t>(std::min<int64_t>(maxByLoad, stock)));
            // Bound after ShowStock, so that setting the range and the zero doesn't count as a
            // choice of the player.
            trade.Row->Bind(trade.Type, {this, &AllianceResourceTradeView::OnSliderValueChanged});
            trade.Row->SetActive(BaseLevel() >= LevelForResource(trade.Type));
        }
        mSendButton->SetSpriteName("alliance_time_icon");
        mTaxText->SetText(Format("{0}: {1}%", Lang::GetString(102220), mTaxPercent));  // "Trade tax"
        UpdateView();
    }

    // A fresh tile model that is given just the place. The march time, the queue check and the
    // sending work from it.
    Ref<CityTileModel> ReceivingCity() const {
        const auto city = Make<CityTileModel>(*Systems().WorldMap());
        city->LocationId = mPointId;
        return city;
    }

    // The march time from his own city is the base value to which the AllianceTradeSpeed attribute
    // is applied. The amounts play no part, so OpenResTradeView can show it once.
    int32_t GetTradeTime() const {
        WorldMapSystem& map = *Systems().WorldMap();
        const auto home = WorldMapSpec::LocationIdToLogicPosition(map.DataRef().SelfLocationId());
        return Systems().BuffComputation()->GetAttributeValue(
            AttributeType::AllianceTradeSpeed,
            map.MarchController().GetMarchTime(home, ReceivingCity(), EnumMarchMethodType::MethodDeal,
                                               MarchTimeFunctionParam()));
    }

    int64_t TotalLoad() const {
        int64_t load = 0;
        for (const Trade& trade : mTrades) load += trade.Load();
        return load;
    }

    void OnSliderValueChanged(Resource type, int32_t value) {
        // Used without a check for the end, because the rows are bound with the very types in
        // mTrades.
        Trade& trade = *std::ranges::find(mTrades, type, &Trade::Type);
        // Takes out this row's old amount, or it would be counted against the new one. With a
        // limit of 1,000, 600 used by others and a weight of 2, a wish for 300 becomes 200.
        const int64_t loadOfOthers = TotalLoad() - trade.Load();
        trade.Amount = AllianceResourceTrade::CorrectAmount(value, loadOfOthers, WeightOf(type), mMaxLoad);
        UpdateView();
    }

    void UpdateView() {
        // What arrives is cut to a whole number: 10 units at 15% tax give 8.5, shown as 8.
        for (const Trade& trade : mTrades)
            trade.Row->ShowAmount(trade.Amount, Truncate32((1 - float(mTaxPercent) * 0.01f) * float(trade.Amount)));
        // "Load: {0}"
        mLoadText->SetText(Lang::GetString(115074, Format("{0:N0}/{1:N0}", TotalLoad(), mMaxLoad)));
        ImageExtension::SetGrayForUI(mSendButton->StyleButton(), !CanSend());
    }

    bool CanSend() const {
        // 9 wood and 9 food can't go. 10 wood and 3 food can, and the 3 go along, since
        // OnClickTradeBtn adds whatever is above 0.
        return std::ranges::any_of(mTrades, [](const Trade& trade) { return trade.Amount >= minTradeAmount; });
    }

    void OnClickTradeBtn() {
        if (mPointId == 0) return ToastOf(138063);  // "This city's place isn't known."
        if (!CanSend()) return ToastOf(165329);     // "Send at least 10 of one resource."
        const Ref<CityTileModel> city = ReceivingCity();
        // Checked before the map moves and the march is built, so a refusal leaves the page and
        // its amounts as they are.
        if (WorldMapMarchChecker::CheckMarchQueue(city) == EnumCheckState::Fall) return;
        const auto march = Make<MarchContext>();
        march->MarchMethod = EnumMarchMethodType::MethodDeal;
        for (const Trade& trade : mTrades)
            if (trade.Amount > 0) march->AddResource(trade.Type, trade.Amount);
        WorldMapJumper(city->LocationId).Goto();
        Systems().WorldMap()->MarchController().SendMarch(city, march);  // last: Goto would close its waiting screen
    }

    // The order is free, as rows are found by type and bound by their place in the template.
    Trade mTrades[4] = {{Resource::Wood, "Rows/wood"},
                        {Resource::Food, "Rows/food"},
                        {Resource::Iron, "Rows/iron"},
                        {Resource::Stone, "Rows/stone"}};
    int32_t mMaxLoad = 0;
    int32_t mTaxPercent = 0;  // what the receiver doesn't get
    int64_t mPointId = 0;
    Ref<StyledText> mTaxText, mLoadText, mReceiver;
    Ref<IconNumberButton> mSendButton;
};

}  // namespace

void AllianceResourceTrade::Open(const std::string& playerUid, int32_t mainLevel, int64_t pointId) {
    using Heroes = SearchDataProvider::Heroes;
    // Runs when the reply comes, after Open has returned, so the level and the place are captured
    // by value.
    auto onPlayer = [mainLevel, pointId](const Ref<PlayerModel>& player, const Heroes&, const Heroes&) {
        if (player->Market == 0) return ToastOf(115500);  // "This commander has no Embassy to trade with."
        Alliances::OpenView<AllianceResourceTradeView>()->OpenResTradeView(player->Name.Value(), mainLevel, pointId);
    };
    Systems().Player()->SearchDataProvider.RequestPlayerInfo(playerUid, onPlayer, /*leadsOn=*/true);
}

int32_t AllianceResourceTrade::CorrectAmount(int32_t wanted, int64_t loadOfOthers, int32_t weight, int32_t limit) {
    // With a limit of 10,000, 7,000 used by others and a weight of 4, the room is 750. If the
    // others exceed the limit it is 0, because clamp needs an upper bound that isn't below the
    // lower one.
    const int64_t room = std::max<int64_t>(limit - loadOfOthers, 0) / std::max(weight, 1);
    return static_cast<int32_t>(std::clamp<int64_t>(wanted, 0, room));
}
