/*
 * Runs the client's side of the National War: it sends the page's requests, reads the replies into
 * one Model and tells the views through ModelChanged. Five commands share AskAndTell and differ in
 * the command and in the part of the model that they fill. Pushes arrive without being asked for:
 * one updates the same model, the other hands a score summary to AddPop.
 */
#include "activities/battles/nationalwar/ActivityNationalWarThrone.h"

#include "activities/battles/nationalwar/ActivityNationalWarView.h"
#include "activities/common/ScoreActivity.h"
#include "activities/framework/views/ActivityFinishView.h"
#include "app/localization/Lang.h"
#include "settings/PreferenceTypes.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"

namespace NationalWar {

ACTIVITY_MAKER(ActivityNationalWarThrone, ActivityNationalWarView)

// "Round after round two kingdoms fight on a battlefield of their own..."
std::string ActivityNationalWarThrone::GetTipStr() { return Lang::GetString("strongest_country_02"); }

// ---- requests ----

void ActivityNationalWarThrone::AskAndTell(const char* command, Callback<SFSObject> parse) {
    // The model is filled before ModelChanged fires, because the page rebuilds itself from the
    // model as soon as it hears it.
    const auto onReply = [this, parse](const SFSObject& reply) {
        parse(reply);
        ModelChanged.OnNext();
    };
    Request(command).Loading().Send({this, onReply});
}

void ActivityNationalWarThrone::SendMainViewCommand() {
    const auto parse = [this](const SFSObject& reply) {
        Model.ParseFrom(reply);
        // The dot goes out with the reply, not with the request, so a request without an answer
        // leaves it lit.
        Info.Bulb.SetValue(false);
    };
    AskAndTell("national.war.battle.panel", {this, parse});
}

void ActivityNationalWarThrone::SendPlayerRankCommand() {
    AskAndTell("national.war.round.rank",
               {this, [this](const SFSObject& reply) { Model.PlayerRankModel.ParsePlayers(reply); }});
}

void ActivityNationalWarThrone::SendScoreInfoCommand() {
    AskAndTell("national.war.score.info",
               {this, [this](const SFSObject& reply) { Model.ScoreModel.ParseFrom(reply); }});
}

void ActivityNationalWarThrone::SendScheduleInfoCommand() {
    AskAndTell("national.war.fixture.list",
               {this, [this](const SFSObject& reply) { Model.ScheduleModel.ParseFrom(reply); }});
}

void ActivityNationalWarThrone::SendCountryRankCommand() {
    AskAndTell("national.war.server.rank",
               {this, [this](const SFSObject& reply) { Model.CountryRankModel.ParseCountries(reply); }});
}

void ActivityNationalWarThrone::CrossBattlefield() {
    Systems().WorldMap()->CrossServerController().MoveCityToOtherBattleField(0, {}, EnumCrossServerType::NationWar);
}

// ---- what it hears by itself ----

void ActivityNationalWarThrone::OnAddPushCommandHandler() {
    // Read by the same ParseFrom as the panel's reply, so it may move the war to another state
    // while the page is open.
    const auto onPush = [this](const SFSObject& push) {
        Model.ParseFrom(push);
        ModelChanged.OnNext();
    };
    AddPushHandler("push.battle.over.national.war", {this, onPush});
    // The result is captured by value, since the popup may be shown after this push has been
    // handled.
    AddPushHandler(
        "kingScore.activity.complete.national.war",
        {this, [this](const SFSObject& result) { AddPop({this, [this, result] { ShowPopupView(result); }}); }});
}

void ActivityNationalWarThrone::ShowPopupView(const SFSObject& result) {
    // Reads the rewards only when it runs, so the same callback serves at once or after the reply
    // that fills them.
    const Callback<> show(this, [this, result] {
        ActivityFinishData data(result);
        result.Take("user_king_score", data.Score);  // live servers may send it; ours sends only "user_score"
        ShowScoreSummary({.Data = data,
                          .Title = Lang::GetString("strongest_country_67"),  // "The National War is over"
                          .Rewards = Model.ScoreModel.Rewards},
                         ActivityType());
    });
    if (!Model.ScoreModel.Rewards.empty()) return show();
    // He hasn't opened the page. ShowScoreSummary checks the preference, too: here it only saves the request.
    if (!GetPreferValue(EnumUserPreference::ActivityEventDialog)) return;
    const auto onScoreInfo = [this, show](const SFSObject& reply) {
        Model.ScoreModel.ParseFrom(reply);
        show();
    };
    Request("national.war.score.info").Send({this, onScoreInfo});
}

}  // namespace NationalWar
