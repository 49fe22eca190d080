#pragma once
// The membership as the shop sees it. While the event doesn't exist, nobody is a member.

namespace MemberActivity {

bool IsActivityVip();
bool IsDiamondVip();
void OpenActivityView();

}  // namespace MemberActivity
