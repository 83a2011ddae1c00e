// Paying gold from a popup.
#pragma once

class BaseView;

// Deducts the gold. If there is too little, deducts nothing, opens the shop over `view` and returns false.
bool PayGoldOrOpenShop(BaseView& view, int cost);
