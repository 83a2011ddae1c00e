#pragma once

class BaseView;

// Takes the gold. With too little it takes nothing, opens the shop in place of `view` and returns false.
bool PayGoldOrOpenShop(BaseView& view, int cost);
