// What players read about thrones: who fought for them, by which rules, and who holds a small one or a turret.

#include "alliance/core/AllianceModel.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/rewards/RewardItemFactory.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/core/Log.h"
#include "engine/data/JsonValue.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "net/Command.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/controls/PrefabContent.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/contested/ContestedTileStatusView.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/kingdom/FightInfoModel.h"
#include "worldmap/kingdom/throne/ThroneTabs.h"

// ---- fights ----

void FightInfoModel::Side::ParseFrom(const JsonValue& side) {
    const CurrentPlayerModel& me = Me();
    const std::string name = side["name"].ToText(), allianceId = side["allianceId"].ToText();
    ShowName = WorldMapSpec::GetFormattedPlayerNameFlat(side["abbr"].ToText(), name);
    IsMine = (!name.empty() && name == me.Name.Value()) ||
             (!me.AllianceId.Value().empty() && allianceId == me.AllianceId.Value());
    IsTeam = side["team"].ToInt() != 0;
}

void FightInfoModel::ParseFrom(const JsonValue& fight) {
    Type = static_cast<int32_t>(fight["type"].ToInt());
    Time = fight["time"].ToLong();
    Attacker.ParseFrom(fight["att"]);
    Defender.ParseFrom(fight["def"]);
}

std::string FightInfoModel::Text() const {
    const std::string attacker = AsTyped(Attacker.ShowName), defender = AsTyped(Defender.ShowName);
    switch (Type) {
        case Occupied:
            // "{0} has taken the empty {1}."
            if (defender.empty()) return Lang::GetString("110111", attacker, BuildingName);
            // "{0} and allies have taken the {1} from {2}.", "{0} has taken the {1} from {2}."
            return Lang::GetString(Attacker.IsTeam ? "110106" : "110105", attacker, BuildingName, defender);
        case Defended:
            // "{0} has held the {2} against a rally of {1}.", "{0} has held the {2} against {1}."
            return Lang::GetString(Attacker.IsTeam ? "110108" : "110107", defender, attacker, BuildingName);
        // Here the record names the holder as the attacker.
        case Kept: return Lang::GetString("110109", attacker, BuildingName);  // "{0} has kept the {1} until..."
        default: Log::Error("Unknown kind of record: {0}", Type); return "";
    }
}

// What is good for the player's side is green, and what is bad red.
TextStyleEnum FightInfoModel::Style() const {
    if (Type == Kept) return TextStyleEnum::New_Green_Normal_;
    if (Type != Occupied && Type != Defended) return TextStyleEnum::White_Normal_;
    const bool hasAttackerWon = Type == Occupied;
    if (Defender.IsMine) return hasAttackerWon ? TextStyleEnum::New_Red_Normal_ : TextStyleEnum::New_Green_Normal_;
    if (Attacker.IsMine) return hasAttackerWon ? TextStyleEnum::New_Green_Normal_ : TextStyleEnum::New_Red_Normal_;
    return TextStyleEnum::White_Normal_;
}

namespace {

class ThroneHistoryKingItem : public UIItem {
public:
    void Binding(const FightInfoModel& fight) {
        mTimeText->SetText(TimeHelper::GetGameSampleTimeString(static_cast<double>(fight.Time / 1000)));
        mInfoText->SetText(fight.Text());
        mInfoText->SetStyle(fight.Style());
    }

private:
    void OnBind(Binder& node) override { node("TimeText", mTimeText)("InfoText", mInfoText); }

    Ref<StyledText> mTimeText, mInfoText;
};

}  // namespace

void ThroneHistoryKingView::OnBind(Binder& node) {
    node("TableView", mFights);
    node("NoRecordText", mNoRecordText);
}

void ThroneHistoryKingView::Open(EnumTileType tileType, int64_t locationID, const std::string& buildingName) {
    OpenAlert<ThroneHistoryKingView>()->Request(
        tileType, locationID, tileType == EnumTileType::Throne ? Lang::GetString("110172") : buildingName);  // "Throne"
}

void ThroneHistoryKingView::Open(const SmallThroneTileModel& throne) {
    OpenAlert<ThroneHistoryKingView>()->Request(EnumTileType::SmallThrone, throne.LocationId, throne.ThroneName());
}

void ThroneHistoryKingView::Request(EnumTileType tileType, int64_t locationID, const std::string& buildingName) {
    constexpr int32_t newest = 0, oldest = 39;
    Command(tileType == EnumTileType::SmallThrone ? "small.throne.bulletin" : "kingdom.fight.bulletin")
        .PutInt("pointId", static_cast<int32_t>(locationID))
        .PutInt("start", newest)
        .PutInt("end", oldest)
        .Send({this, [this, buildingName](const SFSObject& reply) { OnReply(reply, buildingName); }});
}

void ThroneHistoryKingView::OnReply(const SFSObject& reply, const std::string& buildingName) {
    std::vector<FightInfoModel> fights;
    std::vector<std::string> records;
    reply.Take("result", records);
    for (const std::string& record : records)
        Guard("a fight for a throne", [&] {
            FightInfoModel fight;
            fight.ParseFrom(JsonValue::Parse(record));
            fight.BuildingName = buildingName;
            fights.push_back(fight);
        });
    ShowRows<ThroneHistoryKingItem>(mFights, fights);
    mNoRecordText->SetActive(fights.empty());
}

// ---- rules ----

namespace {

// Head is a text key, Body a finished text.
struct RuleParagraph {
    std::string Head, Body;
};

std::string RuleText(const std::vector<RuleParagraph>& paragraphs) {
    std::string text;
    int32_t number = 0;
    for (const auto& [head, body] : paragraphs)
        text += Format("{0}<color=#ffcf6b>{1}. {2}{3}</color>{4}", text.empty() ? "" : "\n\n", ++number,
                       Lang::GetString(head), Lang::GetString("single_colon"), body);
    return text;
}

std::vector<RuleParagraph> RulesOfArena() {
    std::vector<RuleParagraph> rules;
    for (int32_t key = 44; key <= 54; key += 2)
        rules.push_back({Format("guildbattle_{0}", key), Lang::GetString(Format("guildbattle_{0}", key + 1))});
    return rules;
}

std::vector<RuleParagraph> RulesOfSmallThrones() {
    const auto body = [](const char* key) { return Lang::GetString(key); };
    // "War", "Troops can march on it. Whoever stands there...", "Between the wars a shield protects it."
    return {{"110085", body("161850")}, {"territory_protect_label", body("161851")},
            {"161852", body("161853")}, {"161854", body("161855")},
            {"161857", body("161858")}, {"161856", body("162387")}};
}

std::string RightsOfKing() {
    std::string rights = Lang::GetString("161855");  // "Only its holder has them."
    const auto add = [&](const char* head, const std::string& text) {
        rights += "\n" + Lang::GetString(head) + Lang::GetString("single_colon") + text;
    };
    for (const auto& [head, text] :
         {std::pair{"161861", "161875"}, {"161862", "161876"}, {"161863", "161877"}, {"161864", "161878"}})
        add(head, Lang::GetString(text));
    if (Kingdom::HasNewRules()) {
        const ThroneOptRuleModel& rules = Kingdom::TheKingdom().RuleModel;
        // "Treasury", "{0}% of what is gathered around the throne..."
        add("new_king_1", Lang::GetString("new_king_2", rules.p1, rules.p2, rules.p3));
        add("new_king_3", Lang::GetString("new_king_4", rules.p4));  // "Decrees", "Each costs points, and..."
    }
    return rights;
}

std::vector<RuleParagraph> RulesOfBigThrone() {
    const auto body = [](const char* key) { return Lang::GetString(key); };
    const ThroneOptRuleModel& rules = Kingdom::TheKingdom().RuleModel;
    const bool hasStages = Kingdom::HasNewRules();
    if (hasStages && !Kingdom::TheKingdom().ThroneInfo) return {};
    // "Troops can march on it. Whoever stands there..."
    const std::string war =
        hasStages ? Lang::GetString("161850_new", rules.ct1, rules.ot1, rules.ct2, rules.ot2) : body("161850");
    return {{"110085", war},                              // "War"
            {"territory_protect_label", body("161851")},  // "Between the wars a shield protects it."
            {"popup_title_king", body("161859")},         // "The holder becomes king. For a day the leader..."
            {"161860", RightsOfKing()},                   // "Rights of the king"
            {"110081", body("161865")},   // "Turret", "Four turrets stand around the throne. They are..."
            {"161856", body("162387")}};  // "Peace", "Beside the thrones no shield protects a city."
}

std::vector<RuleParagraph> RulesOf(ThroneRuleType type) {
    switch (type) {
        case ThroneRuleType::AllianceArena: return RulesOfArena();
        case ThroneRuleType::Small: return RulesOfSmallThrones();
        default: return RulesOfBigThrone();
    }
}

class SmallThroneRuleDescriptionItem : public UIItem {
public:
    void Binding(const Ptr<const Small_ThroneConfigLine>& row) {
        const std::vector<int32_t> effect = ParseNumbers(row->Effect, ';');
        const bool hasEffect = effect.size() >= 2;
        mNameText->SetText(Lang::GetString(row->Name));
        mValueNameText->SetText(hasEffect ? GameEffects().GetGameEffectName(static_cast<GameEffect>(effect[0])) : "");
        mValueText->SetText(hasEffect ? Format("{0}%", effect[1]) : "");
    }

private:
    void OnBind(Binder& node) override {
        node("Texts/NameText", mNameText)("Texts/ValueNameText", mValueNameText)("ValueText", mValueText);
    }

    Ref<StyledText> mNameText, mValueNameText, mValueText;
};

class ThroneRulesAlert : public UIAlertBody {
public:
    ThroneRulesAlert() { SetAsset("bigmapview/prefab/smallthroneruledescriptionview.assetbundle"); }

    void ShowRules(ThroneRuleType type) {
        std::vector<Ptr<const Small_ThroneConfigLine>> thrones;
        if (type == ThroneRuleType::Small)
            for (const Small_ThroneConfigLine& throne : Small_ThroneConfig::DataList()) thrones.push_back(&throne);
        // "Two alliances fight for the arena.", "It is fought for, held and defended."
        mRuleText->SetText(Lang::GetString(type == ThroneRuleType::AllianceArena ? "guildbattle_42" : "161849"));
        mInfoText->SetText(RuleText(RulesOf(type)));
        mEffects->SetActive(!thrones.empty());
        ShowItems<SmallThroneRuleDescriptionItem>(mEffectRows, thrones);
    }

private:
    void OnBind(Binder& node) override {
        const std::string content = "Rules/Viewport/Content/";
        node(content + "RuleText", mRuleText);
        node(content + "InfoText", mInfoText);
        node(content + "Effects", mEffects);
        node(content + "Effects/Rows", mEffectRows);
    }

    Ref<StyledText> mRuleText, mInfoText;
    Ref<Node> mEffects, mEffectRows;
};

}  // namespace

void SmallThroneRuleDescriptionView::Open(ThroneRuleType type) { OpenAlert<ThroneRulesAlert>()->ShowRules(type); }

// ---- a small throne ----

namespace {

class SmallThroneStatusWindow : public ContestedTileStatusView {
public:
    SmallThroneStatusWindow() : ContestedTileStatusView("smallthronestatusview") {}

    void RequestStatus(const Ref<SmallThroneTileModel>& throne) {
        mThrone = throne;
        Ask(throne, throne->ThroneName(),
            Command("small.throne.info").PutInt("pId", static_cast<int32_t>(throne->LocationId)));
    }

private:
    void OnCLickedHelpItem() override { SmallThroneRuleDescriptionView::Open(ThroneRuleType::Small); }

    void OnBind(Binder& node) override {
        ContestedTileStatusView::OnBind(node);
        node("Content/Buff", mBuff);
        node("Content/Buff/BuffIconImage", mBuffIcon);
        node("Content/Buff/BuffInfoText", mBuffInfoText);
        node("Content/Buff/BuffValueText", mBuffValueText);
        node("Content/RewardRect", mRewardPart);
        node("Content/RewardRect/RewardHorizontalLayoutRect", mRewards);
        node("Bottom/RecordButton", [this] { ThroneHistoryKingView::Open(*mThrone); });
    }

    void Show(const SFSObject& reply) override {
        ShowKingdom(reply.EnsureGetUtfString("kingdomName"));
        ShowHolder(Holder(reply));
        ItemPresenterInfoList rewards = RewardItemFactory::Parse2RewardList(reply.GetSFSArray("reward"));
        // This entry is no reward: it only tells what the others are worth.
        std::erase_if(rewards, [](const auto& each) { return each->RewardType == EnumRewardType::R_WORTH_GOLD; });
        mRewardPart->SetActive(!rewards.empty());
        mRewards->SetRewards(rewards, /*side=*/96, /*maxCount=*/5);
        mBuff->SetActive(false);
        for (const SFSObject& effect : reply.GetSFSArray("effect").Objects())
            if (!mBuff->IsActive()) ShowBuff(effect);  // there is room for the first one only
    }

    // Servers may leave the throne occupied or protected after the time of that status.
    ContestState TileState() const override {
        const bool isOver = mThrone->StatusEndTime <= TimeHelper::GetWorldTimestampInMilliSec();
        return isOver ? ContestState::Of(EnumSmallThroneInfoStatus::Battle, 0) : ContestedTileStatusView::TileState();
    }

    // The effect that the building has for the alliance that holds it.
    void ShowBuff(const SFSObject& buff) {
        const int32_t id = NumberOrZero(buff.EnsureGetUtfString("effect_id"));
        const auto effect = static_cast<GameEffect>(id);
        const GameEffectGeneralProvider& effects = GameEffects();
        mBuff->SetActive(id != 0);
        if (id == 0) return;
        mBuffIcon->SetSprite(SpriteCollectionManager::GetSprite(effects.GetGameEffectIcon(effect)));
        mBuffInfoText->SetText(effects.GetGameEffectName(effect));
        mBuffValueText->SetText(Format("{0}%", buff.EnsureGetInt("effect_val")));
    }

    Ref<SmallThroneTileModel> mThrone;
    Ref<Node> mBuff, mRewardPart;
    Ref<StyledText> mBuffInfoText, mBuffValueText;
    Ref<AdvancedImage> mBuffIcon;
    Ref<RewardCardRow> mRewards;
};

// ---- a turret ----

struct TrebuchetInfoModel : ContestedTileStatusView::Holder {
    std::string Kingdom;
    int32_t MaxSoldiers = 0, CurrSoldiers = 0;
    int32_t Opt = 0, St = 0, Ret = 0, Et = 0;  // the times of the war, which its tile has, too: world seconds

    explicit TrebuchetInfoModel(const SFSObject& reply) : Holder(reply) {
        reply.Take("kingdom", Kingdom).Take("maxSoldiers", MaxSoldiers).Take("currSoldiers", CurrSoldiers);
        reply.Take("opt", Opt).Take("st", St).Take("ret", Ret).Take("et", Et);
    }
};

class TrebuchetInfoAlert : public UIAlertBody {
public:
    TrebuchetInfoAlert() { SetAsset("bigmapview/prefab/trebuchetinfoview.assetbundle"); }

    void ShowTurret(const Ref<TrebuchetTileModel>& trebuchet) {
        mTurret = trebuchet;
        mOwnerPart->SetActive(false);
        ShowWarTime();
        Timer::Every(1, {this, &TrebuchetInfoAlert::ShowWarTime}).AddTo(Disposables());
        Command("kingdom.throne.info")
            .PutInt("serverId", Systems().WorldMap()->NavigateController().CurrentLookAtBattleFieldId)
            .PutInt("pointId", static_cast<int32_t>(trebuchet->LocationId))
            .Send({this, &TrebuchetInfoAlert::ShowHolder});
    }

private:
    void OnBind(Binder& node) override {
        node("Title/QuestionButton", [] { SmallThroneRuleDescriptionView::Open(ThroneRuleType::Big); });
        node("TimeTitleText", mTimeTitleText);
        node("TimeValueText", mTimeValueText);
        node("OwnerRect", mOwnerPart);
        node("OwnerRect/PlayerHead", mPlayerHead);
        node("OwnerRect/Texts/OwnerNameText", mOwnerNameText);
        node("OwnerRect/Texts/Alliance", mAlliance);
        node("OwnerRect/Texts/Alliance/AllianceNameText", mAllianceNameText);
        node("OwnerRect/Texts/Alliance/AllianceIconImage", mAllianceIcon);
        node("Bottom/RecordButton", [this] {
            // "Turret"
            ThroneHistoryKingView::Open(EnumTileType::Trebuchet, mTurret->LocationId, Lang::GetString("110081"));
        });
    }

    void ShowHolder(const SFSObject& reply) {
        const TrebuchetInfoModel info(reply);
        mOwnerPart->SetActive(true);
        mOwnerNameText->SetText(AsTyped(info.Name.empty() ? Lang::GetString(Lang::None) : info.Name));
        mPlayerHead->SetActive(!info.Name.empty());
        mPlayerHead->SetPlayerInfo(info.Uid, info.PicVer);
        mAlliance->SetActive(!info.AllianceName.empty());
        mAllianceNameText->SetText(AsTyped(info.AllianceName));
        mAllianceIcon->SetSprite(SpriteCollectionManager::GetSprite(AllianceModel::FlagOrGrey(info.AllianceIcon)));
    }

    void ShowWarTime() {
        const int32_t secondsLeft = mTurret->LeftTime();
        mTimeValueText->SetActive(secondsLeft > 0);
        mTimeValueText->SetText(TimeSpec::SecondsToTimeString(std::max(secondsLeft, 0)));
        switch (mTurret->BigThroneState()) {
            // "The throne isn't open yet"
            case EnumBigThroneState::NotOpen: return mTimeTitleText->SetText(Lang::GetString("110074"));
            case EnumBigThroneState::ReadyTime: return mTimeTitleText->SetText(Lang::GetString("throne_ready"));
            // "The war ends in"
            case EnumBigThroneState::WarTime: return mTimeTitleText->SetText(Lang::GetString("110071"));
            default: return mTimeTitleText->SetText(Lang::GetString("110072"));  // "The war is prepared in"
        }
    }

    Ref<TrebuchetTileModel> mTurret;
    Ref<StyledText> mTimeTitleText, mTimeValueText, mOwnerNameText, mAllianceNameText;
    Ref<Node> mOwnerPart, mAlliance;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<AdvancedImage> mAllianceIcon;
};

}  // namespace

void SmallThroneStatusView::Open(const Ref<SmallThroneTileModel>& throne) {
    UIManager::CreateActionBarView<SmallThroneStatusWindow>()->RequestStatus(throne);
}

void TrebuchetInfoView::Open(const Ref<TrebuchetTileModel>& trebuchet) {
    OpenAlert<TrebuchetInfoAlert>()->ShowTurret(trebuchet);
}
