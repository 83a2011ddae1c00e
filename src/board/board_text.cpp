#include "board/board_text.h"

#include <fmt/core.h>

#include <algorithm>

#include "board/game_base.h"
#include "board/grid/convert_coord.h"

namespace {

struct Sign {
    BubbleType type;
    char sign;  // for a coloured kind it follows the colour
};
constexpr Sign Signs[] = {
    {BubbleType::Rezoru, ' '},
    {BubbleType::SafeCat, ' '},
    {BubbleType::DoubleColorBall, ' '},
    {BubbleType::StartRandom, '?'},
    {BubbleType::Stone, '#'},
    {BubbleType::Empty, '@'},
    {BubbleType::FireBall, '%'},
    {BubbleType::SnowBall, '*'},
    {BubbleType::WoodShell, '='},
    {BubbleType::RoundRandom, 'o'},
    {BubbleType::CloudBall, '~'},
    {BubbleType::WolfBall, 'W'},
    {BubbleType::SpriteBall, 'f'},
    {BubbleType::Turn, 'U'},
    {BubbleType::InfectBall, 'I'},
    {BubbleType::RotateMapBall, 'X'},
    {BubbleType::Radial, '^'},
    {BubbleType::Winnower, '!'},
    {BubbleType::PlateBall, 'P'},
    {BubbleType::WishBottleBall, 'Q'},
    {BubbleType::AddSubBall, '+'},
    {BubbleType::ReboundBall, '/'},
    {BubbleType::NebulaBall, 'N'},
    {BubbleType::DyeingBall, 'D'},
    {BubbleType::MirrorBall, 'm'},
    {BubbleType::Variant, 'V'},
    {BubbleType::FireFly, 'y'},
    {BubbleType::BlackHole, 'H'},
    {BubbleType::FistBox, 'F'},
    {BubbleType::Boom2rBall, 'K'},
    {BubbleType::SuperSpriteBall, 'S'},
    {BubbleType::ClockBall, 'T'},
    // elements
    {BubbleType::IceShell, 'i'},
    {BubbleType::FogShell, ':'},
    {BubbleType::OneLock, 'l'},
    {BubbleType::LineLock, 'l'},
    {BubbleType::Angle60Lock, 'l'},
    {BubbleType::Angle120Lock, 'l'},
    {BubbleType::EndFetters, ')'},
    {BubbleType::LineFetters, '-'},
    {BubbleType::OnOffPet, 's'},
    {BubbleType::Aircraft, 'a'},
    {BubbleType::Hemlet, 'h'},
    {BubbleType::GiftBall, '$'},
    {BubbleType::ButtonBall, 'c'},
};

char SignOf(BubbleType type) {
    const auto sign = std::find_if(std::begin(Signs), std::end(Signs), [&](const Sign& s) { return s.type == type; });
    return sign == std::end(Signs) ? '?' : sign->sign;
}

std::string CellText(const BallBase* ball) {
    if (!ball) return ". ";
    const char sign = SignOf(ball->BubbleType());
    std::string text{sign, ' '};
    if (ball->ColorType() != EColorType::None) {
        const char* colors = ball->BubbleType() == BubbleType::SafeCat ? "?ROBG" : "?robg";
        text = {colors[int(ball->ColorType())], sign};
        if (ball->ViceColor() != EColorType::None) text[1] = colors[int(ball->ViceColor())];
        if (ball->IsGhost()) text[1] = 'Y';
    }
    if (ball->HasElement()) text[1] = SignOf(ball->ElementList().back()->GetElementType());
    return text;
}

}  // namespace

std::string BoardText(const GameBase& board) {
    std::string text;
    for (int row = 0; row <= ConvertCoord::Row(board.GetMaxDicIndex()); row++) {
        text += fmt::format("{:3} {}", row, row % 2 ? " " : "");
        for (int index = ConvertCoord::GetOffsetCoord(0, row); index <= ConvertCoord::GetColMaxOffset(row); index++) {
            text += CellText(board.GetBallBaseByIndex(index));
        }
        text.erase(text.find_last_not_of(' ') + 1);
        text += '\n';
    }
    return text;
}
