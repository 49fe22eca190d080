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

constexpr int32_t leastOfOne = 10;  // smallest amount of one resource for a shipment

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
    const BuildingBaseModel& levels = Tuning().BuildingBase;
    if (type == Resource::Iron) return levels.K3;
    if (type == Resource::Stone) return levels.K4;
    return 0;
}

class AllianceTradeRow : public UIItem {
public:
    void Bind(Resource type, Callback<Resource, int32_t> onChange) {
        mSlider->SetValueChangeListener({this, [type, onChange](int32_t value) { onChange(type, value); }});
    }
    void ShowStock(int64_t stock, int32_t maxAmount) {
        mStock->SetText(std::to_string(stock));
        mSlider->SetSliderRange(0, maxAmount);
        mSlider->SetValue(0);
    }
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
        mPointId = pointId;
        for (const Trade& trade : mTrades) trade.Row->ShowLock(mainLevel < LevelForResource(trade.Type));
        mReceiver->SetText(Lang::GetString(115073, AsTyped(playerName)));  // "Send to {0}"
        mSendButton->SetNumberText(TimeHelper::GetHourTimeStringBySeconds(GetTradeTime()));
    }

private:
    struct Trade {
        Resource Type;
        Ref<AllianceTradeRow> Row;
        int32_t Amount = 0;
    };

    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(108729));  // "Trade"
    }

    void OnBind(Binder& node) override {
        node("Rows/wood", mTrades[0].Row)("Rows/food", mTrades[1].Row)("Rows/iron", mTrades[2].Row);
        node("Rows/stone", mTrades[3].Row)("Bottom/m_rateTxt", mTaxText)("Bottom/m_loadTxt", mLoadText);
        node("m_tradePlayerTxt", mReceiver)("m_btnTrade", mSendButton, &AllianceResourceTradeView::OnClickTradeBtn);
    }

    void OnInitializeComponent() override {
        BuffComputationSystem& effects = *Systems().BuffComputation();
        mMaxLoad = effects.GetAttributeValue(AttributeType::AllianceTradeMax, 0);
        mTaxPercent = effects.GetAttributeValue(AttributeType::AllianceTradeRate, 0);
        for (Trade& trade : mTrades) {
            const int64_t stock = Resources().GetCurResourceByType(trade.Type);
            const int32_t maxByLoad = mMaxLoad / std::max(WeightOf(trade.Type), 1);
            trade.Row->ShowStock(stock, static_cast<int32_t>(std::min<int64_t>(maxByLoad, stock)));
            trade.Row->Bind(trade.Type, {this, &AllianceResourceTradeView::OnSliderValueChanged});
            trade.Row->SetActive(BaseLevel() >= LevelForResource(trade.Type));
        }
        mSendButton->SetSpriteName("alliance_time_icon");
        mTaxText->SetText(Format("{0}: {1}%", Lang::GetString(102220), mTaxPercent));  // "Trade tax"
        UpdateView();
    }

    Ref<CityTileModel> ReceivingCity() const {
        const auto city = Make<CityTileModel>(*Systems().WorldMap());
        city->LocationId = mPointId;
        return city;
    }

    int32_t GetTradeTime() const {
        WorldMapSystem& map = *Systems().WorldMap();
        const auto home = WorldMapSpec::LocationIdToLogicPosition(map.DataRef().SelfLocationId());
        return Systems().BuffComputation()->GetAttributeValue(
            AttributeType::AllianceTradeSpeed,
            map.MarchController().GetMarchTime(home, ReceivingCity(), EnumMarchMethodType::MethodDeal,
                                               MarchTimeFunctionParam()));
    }

    int64_t Load(Resource except = Resource(-1)) const {
        int64_t load = 0;
        for (const Trade& trade : mTrades)
            if (trade.Type != except) load += int64_t{trade.Amount} * std::max(WeightOf(trade.Type), 1);
        return load;
    }

    void OnSliderValueChanged(Resource type, int32_t value) {
        for (Trade& trade : mTrades)
            if (trade.Type == type)
                trade.Amount = AllianceResourceTrade::CorrectAmount(value, Load(type), WeightOf(type), mMaxLoad);
        UpdateView();
    }

    void UpdateView() {
        for (const Trade& trade : mTrades)
            trade.Row->ShowAmount(trade.Amount, Truncate32((1 - float(mTaxPercent) * 0.01f) * float(trade.Amount)));
        // "Load: {0}"
        mLoadText->SetText(Lang::GetString(115074, Format("{0:N0}/{1:N0}", Load(), mMaxLoad)));
        ImageExtension::SetGrayForUI(mSendButton->StyleButton(), !CanSend());
    }

    bool CanSend() const {
        return std::ranges::any_of(mTrades, [](const Trade& trade) { return trade.Amount >= leastOfOne; });
    }

    void OnClickTradeBtn() {
        if (mPointId == 0) return ToastOf(138063);  // "This city's place isn't known."
        if (!CanSend()) return ToastOf(165329);     // "Send at least 10 of one resource."
        const Ref<CityTileModel> city = ReceivingCity();
        if (WorldMapMarchChecker::CheckMarchQueue(city) == EnumCheckState::Fall) return;
        const auto march = Make<MarchContext>();
        march->MarchMethod = EnumMarchMethodType::MethodDeal;
        for (const Trade& trade : mTrades)
            if (trade.Amount > 0) march->AddResource(trade.Type, trade.Amount);
        WorldMapJumper(city->LocationId).Goto();
        Systems().WorldMap()->MarchController().SendMarch(city, march);  // last: Goto would close its waiting screen
    }

    Trade mTrades[4] = {{Resource::Wood}, {Resource::Food}, {Resource::Iron}, {Resource::Stone}};
    int32_t mMaxLoad = 0, mTaxPercent = 0;  // the highest load, and the percentage that is lost
    int64_t mPointId = 0;
    Ref<StyledText> mTaxText, mLoadText, mReceiver;
    Ref<IconNumberButton> mSendButton;
};

}  // namespace

void AllianceResourceTrade::Open(const std::string& playerUid, int32_t mainLevel, int64_t pointId) {
    using Heroes = SearchDataProvider::Heroes;
    auto onPlayer = [mainLevel, pointId](const Ref<PlayerModel>& player, const Heroes&, const Heroes&) {
        if (player->Market == 0) return ToastOf(115500);  // "This commander has no Embassy to trade with."
        Alliances::OpenView<AllianceResourceTradeView>()->OpenResTradeView(player->Name.Value(), mainLevel, pointId);
    };
    Systems().Player()->SearchDataProvider.RequestPlayerInfo(playerUid, onPlayer, /*leadsOn=*/true);
}

int32_t AllianceResourceTrade::CorrectAmount(int32_t wanted, int64_t loadOfOthers, int32_t weight, int32_t limit) {
    const int64_t room = std::max<int64_t>(limit - loadOfOthers, 0) / std::max(weight, 1);
    return static_cast<int32_t>(std::clamp<int64_t>(wanted, 0, room));
}
