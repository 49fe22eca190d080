#pragma once
// The game's help: pages of questions and answers, talks with the people who help players, and the legal pages.

#include "app/platform/GMTracker.h"

namespace GameHelpSpec {

enum class EnumAgreementAndPrivate : int32_t { Agreemnet = 0, Private = 1, Child = 2 };

// A notice over everything; the second with a link to an entry of the questions.
void ShowHelpTips(const std::string& content, const std::string& bottomTip = "");
void ShowHelpTips(const std::string& content, const std::string& ratioTip, const std::string& faqId);

void ShowFaq();
void ShowFAQSection(int32_t helpLinkId);
void ShowSingleFAQByHelpLinkId(int32_t helpLinkId);
void ShowSingleFAQByPublicId(const std::string& publishId);
void ShowConversationWithTag(const std::string& faqTag);
void ShowConversationWithLogin(const std::string& faqTag);  // from a player who can't get in
std::string HelpLinkId2FaqID(int32_t linkId);               // empty when nothing is linked

// What the helpers are told about the player and his client.
HelpShiftHelper::Context GetDefaultContext(const std::string& tag = "");

void ShowAgreementAndPrivate(EnumAgreementAndPrivate index);
bool& CanShowPrivateRuleView();  // no dialog about them has stood in this run

}  // namespace GameHelpSpec
