/*
 * Asks the server for the intelligence book's data and turns the replies into the models that the
 * windows read. The requests for bulbs, gains and collection parse the reply into the shared Data
 * first and then tell the window, by callback or by Message_Init, so Data is current from that
 * point on. GainModel and CollectModel hold one category at a time, and a later reply replaces an
 * earlier one. Unlocking a skill also updates resources, gold and power, and the airforce system,
 * which keeps the skills as sciences.
 */
#include "player/bigbook/BigBookDataProvider.h"

#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "airforce/core/AirforceSystem.h"
#include "app/localization/Lang.h"
#include "city/resources/ResourceModel.h"
#include "config/combat/HeroTables.h"
#include "config/combat/MonsterTables.h"
#include "config/combat/PlaneTables.h"
#include "engine/math/Round.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroCardInfo.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/models/PlayerModel.h"
#include "player/switches/SwitchModel.h"
#include "ui/alerts/ToastOf.h"

// The planes' ids and the texts count the categories in different orders.
const std::array<BigBookCategory, 4> BigBookCategory::All = {{
    // "A robot is complete at its...", "A skin is complete at its highest...", "A plane is complete at its..."
    {EnumBigBookResType::Hero, 10001, EnumWorldResourceType::BigBook_Hero, "h_b", "bigbook_res_hero", "bigbook_1",
     "bigbook_1_desc", "bigbook_title_hero", "bigbook_skill_btndesc_hero", "bigbook_collect_desc"},
    {EnumBigBookResType::Robot, 10002, EnumWorldResourceType::BigBook_Robot, "r_b", "bigbook_res_robot", "bigbook_3",
     "bigbook_3_desc", "bigbook_title_robot", "bigbook_skill_btndesc_robot", "bigbook_collect_desc3"},
    {EnumBigBookResType::Skin, 10004, EnumWorldResourceType::BigBook_Skin, "s_b", "bigbook_res_skin", "bigbook_4",
     "bigbook_4_desc", "bigbook_title_skin", "bigbook_skill_btndesc_skin", "bigbook_collect_desc4"},
    {EnumBigBookResType::Air, 10003, EnumWorldResourceType::BigBook_Air, "p_b", "bigbook_res_air", "bigbook_2",
     "bigbook_2_desc", "bigbook_title_air", "bigbook_skill_btndesc_air", "bigbook_collect_desc2"},
}};

namespace {

using BookShow = BigBookGainCellModel::CellShowType;
// The level that marks a thing of the Book_Not_Complete list as not owned; the lookups below
// return it too when they find no highest level.
constexpr int32_t notOwned = -1;

// Falls back to a newly created info when there is none for the id, since the star row is reached
// through an info.
int32_t HighestPlaneLevel(const std::string& id) {
    Ptr<AirforceSystem> airforce = Systems().Airforce();
    Ref<AirplaneInfo> plane = airforce->AirplaneCtl().GetAirplaneInfo(id);
    if (!plane) plane = airforce->AirplaneCtl().CreateAirplaneInfo(id);
    const auto row = plane ? plane->StarRow() : nullptr;
    return row ? row->Max_Lv : notOwned;
}

// Runs from the cell's constructor, before the collection is filtered, so ids that our tables lack
// can come here. A missing robot, plane or skin is answered with notOwned.
int32_t HighestLevel(const BigBookGainCellModel& thing) {
    switch (thing.ResType) {
        case EnumBigBookResType::Hero: return HeroConst::MaxRankLevel;
        case EnumBigBookResType::Robot:
            if (const auto robot = CrazyRobot::GetRobot(thing.SpecId)) return robot->Lm;
            return notOwned;
        case EnumBigBookResType::Air: return HighestPlaneLevel(thing.SpecId);
        default:
            const auto skin =
                Systems().Player()->PersonalDecoProvider().TryGetInfo(EnumPersonalCategory::HQSkin, thing.Id());
            return skin ? skin->Config->Max_Level : notOwned;
    }
}

bool IsInOurTables(const BigBookGainCellModel& thing) {
    switch (thing.ResType) {
        case EnumBigBookResType::Hero: return bool(HeroConfig::GetDataById(thing.Id()));
        case EnumBigBookResType::Robot: return bool(Crazy_RobotConfig::GetDataById(thing.Id()));
        case EnumBigBookResType::Air: return bool(Air_Force_PlaneConfig::GetDataById(thing.Id()));
        default: return bool(IndividuationConfig::GetDataById(thing.Id()));
    }
}

std::vector<BigBookGainCellModel> ThingsIn(const SFSArray& list, EnumBigBookResType resType, BookShow show) {
    std::vector<BigBookGainCellModel> things;
    for (const SFSObject& each : list.Objects()) things.emplace_back(each, resType, show);
    return things;
}

// Brings the models up to date before viewCallBack(), so the view redraws with the new values, and
// looks the skill up last, so the toast names the level after the update.
void OnSkillUnlocked(const SFSObject& reply, const std::string& scienceId, const Callback<>& viewCallBack) {
    CurrentPlayerModel& player = Me();
    if (SFSObject resources = reply.GetSFSObject("resource")) Resources().SyncResourceFromSfsObject(resources);
    player.UpdateGold(reply);
    if (reply.ContainsKey("power")) player.PowerModel.BigBookPower.SetValue(Truncate64(reply.EnsureGetDouble("power")));
    Ptr<AirforceSystem> airforce = Systems().Airforce();
    // Only live servers tell of planes here.
    if (reply.ContainsKey("airPlanes")) airforce->AirplaneCtl().UpdateAirplaneDict(reply.GetSFSArray("airPlanes"));
    airforce->AfScienceDataProvider.UpdateData(reply);
    viewCallBack();
    if (const auto skill = airforce->AfScienceDataProvider.GetAfScienceModelById(NumberOrZero(scienceId)))
        ToastOf("airforce_tech_finish_desc", Lang::GetString(skill->Config->Name), skill->Level);
}

}  // namespace

// ---- models ----

BigBookGainCellModel::BigBookGainCellModel(const SFSObject& data, EnumBigBookResType resType, CellShowType showType)
    : ShowType(showType), ResType(resType) {
    data.Read("spec_id", SpecId).Read("lv", Level).Read("n", HasGainNum).Read("a_n", TotalResNum);
    // Only a Book_Not_Complete thing can be unowned, and a level of -1 says so. There, level 3
    // means owned at 3, while -1 clears HasOwn and is replaced by the highest level. A Gain or
    // Book_Complete thing counts as owned whatever its level.
    HasOwn = showType != CellShowType::Book_Not_Complete || Level != notOwned;
    // HighestLevel() reads ResType and SpecId, so both must be filled in by now.
    if (!HasOwn) Level = HighestLevel(*this);
}

int32_t BigBookGainCellModel::Id() const { return NumberOrZero(SpecId); }

void BigBookGainModel::ParseFrom(const SFSObject& data, EnumBigBookResType resType) {
    ResType = resType;
    data.Take("res_n", TotalResNum);
    // The skill window shows the resource and not this model, so the resource is set too, but only
    // if the reply has the total.
    if (data.ContainsKey("res_n")) Resources().SetResPropertyByType(BigBookCategory::Of(resType).Resource, TotalResNum);
    // Emptied first, because a reply without "rwd_res" would otherwise leave the gains of the last
    // request in place.
    GainNum = 0;
    CellModels.clear();
    if (const SFSObject gained = data.GetSFSObject("rwd_res")) {
        GainNum = gained.EnsureGetInt("a_n");
        CellModels = ThingsIn(gained.GetSFSArray("s"), resType, BookShow::Gain);
    }
}

void BigBookCollectModel::ParseFrom(const SFSObject& data, EnumBigBookResType resType) {
    ResType = resType;
    CompleteModels = ThingsIn(data.GetSFSArray("c"), resType, BookShow::Book_Complete);
    NotCompleteModels = ThingsIn(data.GetSFSArray("n"), resType, BookShow::Book_Not_Complete);
    std::erase_if(NotCompleteModels, std::not_fn(&IsInOurTables));  // the server may know newer things
}

// ---- requests ----

bool BigBookDataProvider::IsBigBookResType(int32_t planeId) {
    return std::ranges::count(BigBookCategory::All, planeId, &BigBookCategory::PlaneId) > 0;
}

EnumBigBookResType BigBookDataProvider::PlaneIdToResType(int32_t planeId) {
    const auto found = std::ranges::find(BigBookCategory::All, planeId, &BigBookCategory::PlaneId);
    // An unknown id gives Hero, so ask IsBigBookResType() first where that matters: 10003 gives
    // Air, 10004 gives Skin, and 7 gives Hero.
    return found == BigBookCategory::All.end() ? EnumBigBookResType::Hero : found->Type;
}

void BigBookDataProvider::SendInitCmd() {
    const auto onReply = [this](const SFSObject& reply) {
        // Bulbs has the order of All, which is also that of the enum's numbers, so a category's
        // number serves as index into both.
        for (size_t i = 0; i < Data.Bulbs.size(); ++i)
            Data.Bulbs[i] = reply.EnsureGetBool(BigBookCategory::All[i].BulbKey);
        MessageBroker::Publish(Message_Init());
    };
    Command("intelligent.panel.info.get").Loading().Send({this, onReply});
}

void BigBookDataProvider::SendGainCmd(EnumBigBookResType resType, Callback<> action) {
    const auto onReply = [=, this](const SFSObject& reply) {
        Data.GainModel.ParseFrom(reply, resType);
        action();
    };
    // The enum's number is what the server gets, so the values of EnumBigBookResType must stay as
    // they are: Air goes out as 3, not as its plane id 10003.
    Command("intelligent.category.panel.get")
        .PutInt("c", static_cast<int32_t>(resType))
        .Loading()
        .Send({this, onReply});
}

void BigBookDataProvider::SendCollectCmd(EnumBigBookResType resType, Callback<> action) {
    const auto onReply = [=, this](const SFSObject& reply) {
        Data.CollectModel.ParseFrom(reply, resType);
        action();
    };
    Command("intelligent.category.collect.status")
        .PutInt("c", static_cast<int32_t>(resType))
        .Loading()
        .Send({this, onReply});
}

void BigBookDataProvider::SendSkillDataInitCmd(Callback<SFSObject> onResponse) {
    // The caller handles this reply itself; nothing is stored in Data.
    Command("intelligent.skill.data.init").Send(std::move(onResponse));
}

void BigBookDataProvider::SendSkillUpgradeCommand(const std::string& scienceId, Callback<> viewCallBack) {
    // The lambda copies scienceId and the callback, as the reply comes after this call has
    // returned.
    const auto onReply = [=](const SFSObject& reply) { OnSkillUnlocked(reply, scienceId, viewCallBack); };
    Command("intelligent.skill.unlock").PutUtfString("itemId", scienceId).Waiting().Send({this, onReply});
}
