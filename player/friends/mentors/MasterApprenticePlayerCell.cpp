/*
 * Shows one player's card and offers what suits the place it stands in: asking, answering,
 * parting, or nothing. ShowView sets the player, the role and the offer, and has to run before a
 * button is pressed, since the handlers read them. The handlers pass the choice to the controller;
 * asking and answering end in OnDone, while parting does not call it.
 */
#include "player/friends/mentors/MasterApprenticePlayerCell.h"

#include "player/friends/SocialPlayerItem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/behaviours/SlidingRow.h"
#include "ui/richtext/AsTyped.h"

void MasterApprenticePlayerCell::OnBind(Binder& node) {
    node("mBg", mSliding)("mBg/Row/Player", mPlayer);
    node("mBg/Row/mBtnRequest", mRequestButton, &MasterApprenticePlayerCell::OnClickRequest);
    node("mBg/Row/Answers", mAnswers)("mBg/Row/Answers/mYes", &MasterApprenticePlayerCell::OnClickYes);
    node("mBg/Row/Answers/mNo", &MasterApprenticePlayerCell::OnClickNo);
    node("mBg/mNodeDelete", &MasterApprenticePlayerCell::OnClickRemove);
}

void MasterApprenticePlayerCell::ShowView(const Ref<MasterApprenticePlayerModel>& player, Role role, Offers offers) {
    mModel = player;
    mRole = role;
    mPlayer->Show(*player, /*withPresence=*/offers != Offers::Answer);
    // Each offer turns on its own control and turns off the other two, so a card can be shown
    // again with another offer.
    mSliding->CanSlide = offers == Offers::Removal;
    mSliding->Reset();
    mAnswers->SetActive(offers == Offers::Answer);
    mRequestButton->SetActive(offers == Offers::Request);
    // A player who has been asked since the list was opened can't be asked again; showing the card
    // once more after OnDone brings this up to date.
    mRequestButton->SetInteractable(!Mentors().RequestedPlayers.contains(player->Uid));
}

void MasterApprenticePlayerCell::OnClickRequest() { Mentors().SendRequest(mRole, mModel->Uid, OnDone); }

void MasterApprenticePlayerCell::OnClickYes() {
    // The answer comes later, and ShowView may have given the card another player by then, so the
    // role, the name and OnDone are copied now.
    const auto onAccepted = [role = mRole, name = mModel->GetDisplayName(), onDone = OnDone] {
        // "{0} is your master now.", "{0} is your apprentice now."
        ToastOf(role == Role::Master ? "master_52" : "master_53", AsTyped(name));
        onDone();
    };
    Mentors().ResponseRequest(mRole, /*accepts=*/true, mModel->Uid, onAccepted);
}

void MasterApprenticePlayerCell::OnClickNo() {
    Mentors().ResponseRequest(mRole, /*accepts=*/false, mModel->Uid, OnDone);
}

// Parting from a player who was away for long is free, and needs no confirmation.
void MasterApprenticePlayerCell::OnClickRemove() {
    const auto remove = [role = mRole, uid = mModel->Uid] { Mentors().RemoveRelationship(role, uid); };
    if (Mentors().CanFreeRemoveRelationship(*mModel, mRole)) return remove();
    const MasterApprenticeModel& rules = Mentors().MasterApprenticeModel;
    const bool isMaster = mRole == Role::Master;
    const char* question = isMaster ? "master_15" : "master_22";
    // The price only fills the question; the removal itself is given the role and the uid.
    const int32_t price = isMaster ? rules.RemoveMasterPrice : rules.RemoveApprenticePrice;
    // "Leave your master {1} for {0:N0} gold?", "Part with your apprentice {1} for {0:N0} gold?"
    UIManager::CreateConfirmAlert(Lang::GetString(question, price, AsTyped(mModel->GetDisplayName())), remove);
}
