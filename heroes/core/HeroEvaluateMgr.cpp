/*
 * Asks the server for the ratings of a hero, or sends the player's own, and shows what comes back.
 * Both requests end in SendAbout, which adds the hero's id and hands the reply to ShowRatings;
 * that picks the form or the results by ShowEvaluate.
 */
#include "heroes/core/HeroEvaluateMgr.h"

#include "heroes/views/screens/HeroEvaluateViews.h"
#include "net/Command.h"

namespace {

void ShowRatings(const std::string& specId, const SFSObject& reply) {
    HeroEvaluateModel model{.SpecId = specId};
    model.ParseFrom(reply);
    if (model.ShowEvaluate)
        HeroEvaluateView::Open(model);
    else
        HeroEvaluateResultView::Open(model);
}

}  // namespace

void HeroEvaluateMgr::OpenEvaluate(const std::string& specId, bool isDirectShowResult) {
    Command command("hero.evaluation.info.get");
    if (isDirectShowResult) command.PutUtfString("show", "1");
    SendAbout(specId, command);
}

void HeroEvaluateMgr::EvaluateHero(const std::string& specId, bool recommand, const std::string& comment,
                                   Callback<> onTaken) {
    SendAbout(specId, Command("hero.evaluation").PutUtfString("m", comment).PutInt("d", recommand).OnAnswer(onTaken));
}

void HeroEvaluateMgr::SendAbout(const std::string& specId, Command& command) {
    // The id is captured by value, as the reply comes after the caller's string may be gone.
    const auto show = [specId](const SFSObject& reply) { ShowRatings(specId, reply); };
    command.PutUtfString("spec_id", specId).Waiting().LeadsTo({this, show}).Send();
}
