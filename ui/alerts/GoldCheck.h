#pragma once

#include <cstdint>

// Whether he has that much gold. If not, he is offered the shop: with `backToMain`, going there closes all windows,
// otherwise they stay open beneath it.
bool HasGoldOrOffersShop(int64_t gold, bool backToMain = false);

// He has too few vouchers: he is offered the event that sells them, or only told so while it is closed.
void OfferVouchers(bool backToMain = false);
