/*
 * Builds the page of boosts that come from outside the player's own city. Apart from the king's,
 * each source is turned into a BattlefieldBuff, which one cell class draws without knowing where
 * it came from. The privilege, the weather and the world buffs are shown as the page opens. The
 * throne controller is then asked for its officers, and totem and king follow when it notifies or
 * replies. ShowSection is the common way to the screen: it fills a section's table, hides the
 * section if there are no rows, and decides whether the hint for an empty page is needed.
 */
#include "effects/status/views/BattlefieldBuffView.h"

#include "app/localization/TimeTexts.h"
#include "app/specs/GameHelpSpec.h"
#include "config/general/PresentationTables.h"
#include "effects/status/KingdomManagerBuffInfo.h"
#include "effects/status/StatusParts.h"
#include "effects/status/views/Christmas2018PrivilegeView.h"
#include "effects/status/views/ThroneResInfoCell.h"
#include "engine/math/Round.h"
#include "engine/time/Timer.h"
#include "login/session/SessionSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/weather/WeatherDataProvider.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapServerListController.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"

namespace {

// What a row says.
struct BattlefieldBuff {
    // ShowTotem fills these three by position, so their order matters.
    std::string Icon, Name, Desc;
    std::string LevelTip;
    int64_t EndTime = 0;  // 0: it isn't counted down
    Callback<> OnTip, OnOpen;

    // Serves rows of StatusConfig and of World_Buff_ScheduleConfig alike, since both have an icon,
    // a name and a description. The value is offered to both texts.
    template <class Row>
    void Describe(Ptr<const Row> row, int32_t value) {
        // Without a row, icon and texts stay empty. The cell then switches the icon off, but a
        // time or a level tip can still be shown.
        if (!row) return;
        Icon = Buffs::ImageId(row->Icon);
        Name = Lang::GetString(row->Name, value);
        Desc = Lang::GetString(row->Description, value);
    }
};

BattlefieldBuff ChristmasBuff() {
    return {.Icon = "christmas2018_privilege",
            .Name = Lang::GetString("christmas2018_collect_privilege_name"),
            .Desc = Lang::GetString("christmas2018_collect_privilege_desc1"),  // "Gifts and favours for the holidays."
            .OnOpen = &Christmas2018PrivilegeView::Open};
}

// The status that the weather gives; 0 for snow, whose row shows only the time.
int32_t StatusOf(EnumWeatherType weather) {
    switch (weather) {
        case EnumWeatherType::Weather_Rain: return 502883;
        case EnumWeatherType::Weather_Wind: return 502884;
        default: return 0;
    }
}

BattlefieldBuff WeatherBuff(const WeatherBuffModel& weather) {
    BattlefieldBuff buff{.EndTime = weather.EndTime};
    buff.Describe(StatusConfig::GetDataById(StatusOf(weather.Type)), weather.BuffVal);
    return buff;
}

// How much time the extra speed saves, in percent.
int32_t SavedTime(int32_t extraSpeed) {
    constexpr int32_t nearlyAll = 1000;
    // With 100 extra, work runs at 200 instead of 100, takes 100 / 200 of the time and so saves 50
    // percent; with 300 it saves 75. The cast matters, as in integers 100 / 200 would be 0. At
    // 1000 the formula would give 90, but from there on the answer is fixed at 99.
    return extraSpeed >= nearlyAll ? 99 : Truncate32(100 - 100 / static_cast<float>(extraSpeed + 100) * 100);
}

BattlefieldBuff WorldBuff(int32_t id) {
    constexpr int32_t highestPercentage = 90000;  // values above it mean 100%
    const GameEffectGeneralProvider& effects = GameEffects();
    // Only the texts get the capped number: 90000 is still shown as it is, 90001 becomes 100. The
    // tip below works with the uncapped value, for which SavedTime has its own ceiling.
    const int32_t value = effects.GetWorldBuffValue(id), shown = value > highestPercentage ? 100 : value;
    // A schedule row takes precedence over the status of the same id, and only a schedule can ask
    // for the tip.
    const auto schedule = World_Buff_ScheduleConfig::GetDataById(id);
    BattlefieldBuff buff;
    if (schedule)
        buff.Describe(schedule, shown);
    else
        buff.Describe(StatusConfig::GetDataById(id), shown);
    // "For city levels {0} to {1}"
    if (effects.GetWorldBuffMaxLevel(id) >= 1)
        buff.LevelTip = Lang::GetString(165034, effects.GetWorldBuffMinLevel(id), effects.GetWorldBuffMaxLevel(id));
    if (schedule && schedule->Detail == 1)
        buff.OnTip = [value] {  // "This saves {0} of the time."
            GameHelpSpec::ShowHelpTips(Lang::GetString(163151, Format("{0}%", SavedTime(value))));
        };
    return buff;
}

class BattlefieldBuffViewCell : public UIItem {
public:
    void Binding(const BattlefieldBuff& buff) {
        // Kept because the buttons call OnTip and OnOpen later. Each button is active only if its
        // callback is set, so a press doesn't meet an empty one.
        mBuff = buff;
        // Each part is set on every binding, whether the boost has it or not, so a row that is
        // used again keeps nothing of its last boost.
        mIcon->SetEnabled(!buff.Icon.empty());
        mIcon->SetHotImageId(buff.Icon);
        mName->SetText(buff.Name);
        mDescription->SetText(buff.Desc);
        mLevelTip->SetActive(!buff.LevelTip.empty());
        mLevelTip->SetText(buff.LevelTip);
        mTipButton->SetActive(bool(buff.OnTip));
        mOpenButton->SetActive(bool(buff.OnOpen));
        mTimeLeft->SetActive(buff.EndTime != 0);
        // Set before Until starts the countdown, so that its texts have this form from the start.
        // With no time left the leading words are dropped.
        mTimeLeft->Write = [](int32_t left) {
            return (left < 1 ? "" : Lang::GetString(Lang::TimeLeftBefore)) +
                   TimeHelper::GetFullTimeStringBySeconds(left);
        };
        mTimeLeft->Until(buff.EndTime);
    }

private:
    void OnBind(Binder& node) override {
        node("mSprBuffIcon", mIcon);
        node("Texts/mLblBuffName", mName);
        node("Texts/mLblBuffDesc", mDescription);
        node("Texts/mLblLevelTip", mLevelTip);
        node("Texts/mLblTime", mTimeLeft);
        node("mBtnTip", mTipButton, [this] { mBuff.OnTip(); });
        node("mBtnChristmas", mOpenButton, [this] { mBuff.OnOpen(); });
    }

    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName, mDescription, mLevelTip;
    Ref<CountdownLabel> mTimeLeft;
    Ref<Node> mTipButton, mOpenButton;
    BattlefieldBuff mBuff;
};

}  // namespace

void BattlefieldBuffView::OnBind(Binder& node) {
    // Must stay in the order of Section: nodes are bound here by index and picked later by the
    // enum. Each name needs a node in the layout with a child called Table.
    constexpr const char* names[SectionCount] = {"Christmas", "Weather", "Kingdom", "BattleActivity", "Totem", "King"};
    for (int i = 0; i < SectionCount; ++i) {
        const std::string path = Format("mScrollView/Viewport/Content/{0}", names[i]);
        node(path, mSections[i]);
        node(path + "/Table", mTables[i]);
    }
    node("mScrollView/Viewport/Content/Kingdom/Title/Text", mKingdomTitle);
    node("mScrollView/Viewport/Content/mLblDesc3", mHint);
    node("mLblNoBuff", mEmptyHint);
}

template <class CELL, class DATA>
void BattlefieldBuffView::ShowSection(Section section, const std::vector<DATA>& datas) {
    // The section is switched before the hint is worked out, because the hint looks at which
    // sections are active. It is worked out anew on each call, so a late reply or the end of the
    // weather corrects it.
    mSections[section]->SetActive(!datas.empty());
    ShowItems<CELL>(mTables[section], datas);
    mEmptyHint->SetActive(std::ranges::none_of(mSections, &Node::IsActive));
}

// The world buffs are brought up to date first, since HasWorldBuff and ShowWorldBuffs read them
// afterwards. The loop runs from the last index down, so an entry that is removed doesn't shift
// those still to be visited.
void BattlefieldBuffView::OnInitializeComponent() {
    // The main screen's icon forgets the ended ones, too, but not while a shield stands.
    for (int32_t i = GameEffects().GetWorldBuffCount() - 1; i >= 0; --i) GameEffects().UpdateWorldBuff(i);
    const bool isChristmas = Tuning().christmas2018Privilege.IsActive();
    mHint->SetActive(isChristmas || GameEffects().HasWorldBuff());
    if (isChristmas) ShowSection<BattlefieldBuffViewCell>(Christmas, std::vector{ChristmasBuff()});
    ShowWeather();
    ShowWorldBuffs();

    WorldMapThroneController& throne = Systems().WorldMap()->ThroneController();
    // Subscribed before the request below, so that a totem that arrives with the answer isn't
    // missed. With the switch off, ShowTotem isn't called at all.
    if (Tuning().Switch.ItemSwitch.Totem)
        throne.KindomOfficerModelSubject.Subscribe({this, &BattlefieldBuffView::ShowTotem}).AddTo(Disposables());
    throne.RequestKindomOfficers({this, &BattlefieldBuffView::OnKingdomOfficers});
}

// Runs again through its own timer when the weather ends: with 90 seconds left, 90 seconds later.
// It then shows a newer weather if there is one; otherwise the empty list hides the section and no
// further timer is set.
void BattlefieldBuffView::ShowWeather() {
    std::vector<BattlefieldBuff> present;
    const Ptr<WeatherBuffModel> weather = GameEffects().GetWeatherDataProvider().GetWeatherBuffModel();
    if (const int64_t secondsLeft = weather ? weather->EndTime - TimeHelper::GetWorldTimestampInSec() : 0;
        secondsLeft > 0) {
        present.push_back(WeatherBuff(*weather));
        Timer::After(static_cast<double>(secondsLeft), {this, &BattlefieldBuffView::ShowWeather}).AddTo(Disposables());
    }
    ShowSection<BattlefieldBuffViewCell>(Weather, present);
}

void BattlefieldBuffView::ShowWorldBuffs() {
    // Live servers may send all of these, ours none.
    constexpr int32_t ofEvents[] = {502604, 502605, 502619}, neverShown = 502872;
    std::vector<BattlefieldBuff> kingdom, events;
    // A buff whose value is 0 gets no row. Ids listed in ofEvents go to the events' section, the
    // others to the kingdom's.
    for (int32_t i = 0; i < GameEffects().GetWorldBuffCount(); ++i)
        if (const int32_t id = GameEffects().GetWorldBuffId(i); id != neverShown && GameEffects().GetWorldBuffValue(id))
            (std::ranges::count(ofEvents, id) ? events : kingdom).push_back(WorldBuff(id));
    ShowSection<BattlefieldBuffViewCell>(BattleActivity, events);
    ShowSection<BattlefieldBuffViewCell>(Kingdom, kingdom);
    // The title sits in the section that is hidden now, so it needs no text. If the server isn't
    // found, the title goes without the kingdom's name.
    if (kingdom.empty()) return;
    const auto server = Systems().WorldMap()->ServerListController().GetServerInfoById(User().CurrentServerId);
    mKingdomTitle->SetText((server ? AsTyped(server->KingdomName()) + " " : "") + Lang::GetString("battlefield_bonus"));
}

void BattlefieldBuffView::ShowTotem() {
    std::vector<BattlefieldBuff> totems;
    // Without a shown totem the list stays empty and the section is hidden, so the same method
    // serves when a totem appears and when it goes.
    if (Ptr<TotemModel> totem = Systems().WorldMap()->ThroneController().KindomOfficerModel.KingTotemModel.Shown())
        totems.push_back({totem->TotemIcon, totem->TotemName, totem->TotemDesc});
    ShowSection<BattlefieldBuffViewCell>(Totem, totems);
}

// The king's buffs come with the reply; the resources are rows of their table.
void BattlefieldBuffView::OnKingdomOfficers(const SFSObject& reply) {
    // Id 10 lies between the two limits and is taken by neither loop.
    constexpr int32_t lastResource = 9, firstKingBuff = 11;  // ids in their table
    const KingdomManagerBuffInfo& granted = *GameEffects().GetKingdomManagerBuffInfo();
    RefList<KingBuffModel> buffs;
    // Both loops add through this, so a buff is listed only if it has a config row and the
    // manager's info says that it is taking effect.
    const auto add = [&](int32_t id, const SFSObject& values) {
        const Ref<KingBuffModel> buff = Make<KingBuffModel>();
        buff->SetConfigData(id);
        buff->ParseFrom(values);
        if (buff->Config && granted.IsTakingEffect(id)) buffs.push_back(buff);
    };
    for (const SFSObject& each : reply.GetSFSArray("king_buff").Objects())
        if (const int32_t id = each.EnsureGetInt("id"); id >= firstKingBuff) add(id, each);
    // Resources are parsed from an empty object, as nothing in the reply is read for them. They
    // follow the king's buffs in the list.
    for (const Kingdom_Thron_BuffConfigLine& row : Kingdom_Thron_BuffConfig::DataList())
        if (row.Id <= lastResource) add(row.Id, {});
    ShowSection<ThroneResInfoCell>(King, buffs);
}
