#pragma once
// The game's help: questions and answers, conversations with the help desk, and the legal pages.

#include "app/platform/GMTracker.h"

namespace GameHelpSpec {

enum class EnumAgreementAndPrivate : int32_t { Agreemnet = 0, Private = 1, Child = 2 };

// Shows a notice above everything; the second function adds a link, with the text ratioTip, to one of the questions.
void ShowHelpTips(const std::string& content, const std::string& bottomTip = "");
void ShowHelpTips(const std::string& content, const std::string& ratioTip, const std::string& faqId);

void ShowFaq();
void ShowFAQSection(int32_t helpLinkId);
void ShowSingleFAQByHelpLinkId(int32_t helpLinkId);
void ShowSingleFAQByPublicId(const std::string& publishId);
void ShowConversationWithTag(const std::string& faqTag);
void ShowConversationWithLogin(const std::string& faqTag);  // for players who can't log in
std::string HelpLinkId2FaqID(int32_t linkId);               // empty when nothing is linked

// What the help desk is told about the player and his client.
HelpShiftHelper::Context GetDefaultContext(const std::string& tag = "");

void ShowAgreementAndPrivate(EnumAgreementAndPrivate index);
bool& CanShowPrivateRuleView();  // false once a dialog about them was shown in this run

}  // namespace GameHelpSpec
