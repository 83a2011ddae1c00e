/*
 * Implements a ball as a stack of elements around a core, sorted by layer with the outermost last.
 * Hits and queries pass from the outside in until an element gives a non-zero answer; only a hit
 * that no element answers reaches the ball itself. Wiping and dropping here merely set states.
 * Removed elements move to a second list that keeps them alive, because they are often removed
 * from within their own methods. Skills and crash hits are handed on to the current board.
 */
#include "board/pieces/ball_base.h"

#include <algorithm>
#include <ranges>

#include "board/grid/convert_coord.h"
#include "board/model.h"
#include "core/event_bus.h"

namespace {

// Calls `ask` on the elements from the outside in and returns the first non-zero result.
template <class Elements, class Ask>
int FirstResult(const Elements& elements, Ask ask) {
    // Counts by index because a call may shrink the stack, which would invalidate iterators. If
    // the call on element 3 of four removes 3 and 2, index 2 is skipped and 1 comes next.
    for (size_t i = elements.size(); i-- > 0;) {
        if (i >= elements.size()) continue;  // the previous call removed several elements
        if (const int result = ask(*elements[i])) return result;
    }
    return 0;
}

}  // namespace

std::unique_ptr<BallBase> BallBase::Copy() const {
    std::unique_ptr<BallBase> copy = _copy(*this);
    copy->_takenOff.clear();
    // The copied elements must belong to the copy, or their reactions would reach the wrong ball.
    for (const auto& element : copy->_elements) element->SetMountBall(*copy);
    return copy;
}

void BallBase::SetBallOffset(int index) {
    BornBallSetOffset(index);
}

void BallBase::BornBallSetOffset(int index) {
    // A negative index leaves the ball unplaced, with its old cell and born flag.
    if (index < 0) return;
    _isOnBorn = false;
    _ballHex = ConvertCoord::QoffsetToHex(index);
    _index = index;
}

void BallBase::SetBallConfig(const ::BallConfig& config) {
    // Only the address is kept, so the config must outlive the ball.
    _ballConfig = &config;
    _colorType = config.ColorType;
}

bool BallBase::NormalEliminate(const BallBase&, EColorType) const {
    return false;
}

int BallBase::GetEliminateType() const {
    // The outermost element with a non-zero answer decides; 0 means that none has one.
    return FirstResult(_elements, [](const ElementBase& element) { return element.IsEliminate(); });
}

int BallBase::FairyAimType() const {
    return FirstResult(_elements, [](const ElementBase& element) { return element.ElimFairyAimType(); });
}

int BallBase::HitElements() {
    return FirstResult(_elements, [](ElementBase& element) {
        const int result = element.OnEliminateElem();
        LogGame("OnEliminateBall: {}", result);
        return result;
    });
}

int BallBase::OnEliminateBall() {
    // An element that answers absorbs the hit: the elements beneath it and the ball stay as they
    // are.
    if (const int result = HitElements()) return result;
    SetBallWipe();
    return Eliminated;
}

int BallBase::OnSuccessionEliminate(EColorType) {
    const int result = OnEliminateBall();
    // The skill goes off only when the hit got through to the end; an absorbed hit leaves it for
    // later.
    if (result == Eliminated) TriggerSkill();
    return result;
}

bool BallBase::OnCrash(BallBase&) {
    // An element that reacts shields the crash skill, which then isn't queued. The result tells
    // only whether an element reacted, so it is false even when the skill was queued.
    if (FirstResult(_elements, [](ElementBase& element) { return element.OnCrash(); })) return true;
    if (IsCrashSkill()) {
        _wipeType = ::WipeType::Crash;
        Model().AddTargetBall(GetBallOffset());
        Model().MatchInfo().AddCrashWipeBall(_id);
    }
    return false;
}

void BallBase::OnInitiative() {
    FirstResult(_elements, [](ElementBase& element) {
        if (element.InitiaType() != ::InitiativeType::None) element.OnInitiativeElem();
        // Returning 0 makes the call reach every element instead of stopping at the first.
        return 0;
    });
}

bool BallBase::CanVariant() const {
    return !_isWiped && BubbleType() != ::BubbleType::Rezoru && _variantId < 0 && !IsLocked();
}

bool BallBase::IsCanWipe() const {
    return _colorType != EColorType::None && !IsForbidWipe() && GetEliminateType() != Immune;
}

bool BallBase::IsMatchColor(EColorType color) const {
    return color != EColorType::None && color == _colorType;
}

void BallBase::TriggerSkill() {
    if (_istriggerSkill) return;
    // Set before the skill runs, so a chain reaction that leads back to this ball ends here
    // instead of recursing.
    _istriggerSkill = true;
    Model().CalculateBallSkill(*this, _ballSkill);
}

void BallBase::SetBallWipe() {
    _bubbleState = ::BubbleState::Wipe;
    _isWiped = true;
}

void BallBase::DropBall() {
    // A ball that is already wiped, dropping or taking off keeps its state, so OnDropBall isn't
    // called again through here.
    if (_bubbleState != ::BubbleState::None) return;
    if (HasElementByType(::BubbleType::Aircraft)) {
        _bubbleState = ::BubbleState::TakeOff;
    } else {
        _bubbleState = ::BubbleState::Droping;
        OnDropBall();
    }
}

void BallBase::TellColorChange(EColorType from, EColorType to) const {
    EnumEventParams::Dispatch(EventDefine::BallColorChange, BallChangeColorParam{_index, from, to});
}

bool BallBase::AddElementList(std::unique_ptr<ElementBase> element) {
    const int layer = element->ElemConfig().Layer;
    // The stack holds at most one element per layer, in ascending order, and none of layer 0. With
    // layers 1 and 3 present, 2 goes between them and another 3 is refused. A refused element is
    // destroyed, since this method owns it.
    if (layer == 0) return false;
    const auto found = std::find_if(_elements.begin(), _elements.end(),
                                    [&](const auto& known) { return known->ElemConfig().Layer >= layer; });
    if (found != _elements.end() && (*found)->ElemConfig().Layer == layer) return false;
    element->SetMountBall(*this);
    // The element added last with an initiative decides the ball's type; taking it off doesn't
    // reset that.
    if (element->InitiaType() != ::InitiativeType::None) _InitiaType = element->InitiaType();
    _elements.insert(found, std::move(element));
    return true;
}

void BallBase::RemoveElement(ElementBase& element) {
    // The element may refuse to go; TakeOff doesn't ask.
    if (element.IsRemove()) TakeOff(element);
}

void BallBase::TakeOff(ElementBase& element) {
    const auto found =
        std::find_if(_elements.begin(), _elements.end(), [&](const auto& known) { return known.get() == &element; });
    if (found == _elements.end()) return;
    element._wipeFlag = true;
    // Ownership moves but the object stays in place, so a method of the element that is still
    // running can finish. A second call no longer finds it in the stack and does nothing.
    _takenOff.push_back(std::move(*found));
    _elements.erase(found);
}

void BallBase::ReplaceElements(ElementStack elements) {
    // The present elements stay, so newcomers whose layer is occupied are dropped.
    for (auto& element : elements) AddElementList(std::move(element));
}

void BallBase::RemoveElemExceptFetters(bool force) {
    // Comes first so that the lock goes through its own elimination and queues its chains; the
    // loop below would just take it off.
    RemoveLockEle();
    FirstResult(_elements, [this, force](ElementBase& element) {
        const bool stays = element.Fetters() == FettersType::Normal || element.Fetters() == FettersType::End;
        if (!stays && (force || element.IsRemove())) TakeOff(element);
        return 0;
    });
}

ElementBase* BallBase::GetElement(::BubbleType type) const {
    for (const auto& element : _elements) {
        if (element->GetElementType() == type) return element.get();
    }
    return nullptr;
}

FettersType BallBase::ElementFettersType() const {
    // Only the outermost element with a non-zero type counts, whereas GetElementFetters searches
    // all of them for Normal or End.
    return FettersType(FirstResult(_elements, [](const ElementBase& element) { return int(element.Fetters()); }));
}

bool BallBase::IsLocked() const {
    const FettersType type = ElementFettersType();
    return type == FettersType::Normal || type == FettersType::End;
}

bool BallBase::IsForbidWipe() const {
    return std::any_of(_elements.begin(), _elements.end(), [](const auto& element) { return element->IsForbidWipe(); });
}

bool BallBase::IsCloseSwitchEle() const {
    for (const auto& element : _elements) {
        // The search runs from the inside out, so a forbidding element beneath the OnOffPet
        // counts, but those outside it are ignored.
        if (element->GetElementType() == ::BubbleType::OnOffPet) return element->IsForbidWipe();
        if (element->IsForbidWipe()) return true;
    }
    return false;
}

bool BallBase::EliNormalEliminate() const {
    // Also true for a ball without elements.
    return std::all_of(_elements.begin(), _elements.end(),
                       [](const auto& element) { return element->IsNormalEliminate(); });
}

ElementBase* BallBase::GetElementFetters() const {
    for (const auto& element : std::views::reverse(_elements)) {
        if (element->Fetters() == FettersType::Normal || element->Fetters() == FettersType::End) return element.get();
    }
    return nullptr;
}

bool BallBase::RemoveFettersEle() {
    ElementBase* fetters = GetElementFetters();
    // Removes at most one per call, the outermost; the result tells whether there was one.
    if (fetters) fetters->WipeElement();
    return fetters != nullptr;
}

bool BallBase::RemoveLockEle() {
    for (const auto& element : std::views::reverse(_elements)) {
        if (element->Fetters() != FettersType::Begin) continue;
        element->OnEliminateElem();  // queues its chains for unlocking and removes itself
        // Must leave the loop at once, as the removal has changed the vector being iterated.
        return true;
    }
    return false;
}

bool BallBase::RemoveFogShellElem() {
    ElementBase* fog = GetElement(::BubbleType::FogShell);
    if (fog) fog->WipeElement();
    return fog != nullptr;
}

bool BallBase::OnWipeNeighBallElem(BallBase& wiped) {
    // Negated, so an element that returns false stops the search. The ball's own reaction is then
    // skipped and the result is true.
    if (FirstResult(_elements, [](ElementBase& element) { return !element.OnWipeNeighElem(); })) return true;
    return OnWipeNeighbor(wiped);
}

std::vector<ElementBase*> BallBase::WipedElements() const {
    std::vector<ElementBase*> wiped;
    for (const auto& element : std::views::reverse(_elements)) {
        // Lists outermost first, and only those still in the stack. The ball keeps ownership.
        if (element->IsWiped()) wiped.push_back(element.get());
    }
    return wiped;
}
