#pragma once
// What the shop asks of the membership. Without its event nobody is a member.

namespace MemberActivity {

bool IsActivityVip();
bool IsDiamondVip();
void OpenActivityView();

}  // namespace MemberActivity
