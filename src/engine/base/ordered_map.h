// A map and a set whose order is part of the rules: entries stand in the order of their coming, and a new one takes the
// place that was freed last.
#pragma once
#include <cassert>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <utility>
#include <vector>

template <class Entry, class Key, class KeyOf>
class OrderedTable {
    struct Slot {
        Entry entry{};
        size_t hash = 0;
        int next = -1;  // in the chain of its bucket; of a free slot: the one freed before it
        bool used = false;
    };

    template <class Table, class Item>
    class Walk {  // holds a place, not a pointer: the table may change meanwhile
    public:
        using difference_type = std::ptrdiff_t;
        using value_type = Entry;
        using reference = Item&;
        using pointer = Item*;
        using iterator_category = std::forward_iterator_tag;
        Walk() = default;
        Walk(Table* table, size_t place) : _table(table), _place(place) { Skip(); }
        Item& operator*() const { return _table->_slots[_place].entry; }
        Item* operator->() const { return &**this; }
        Walk& operator++() {
            ++_place;
            Skip();
            return *this;
        }
        Walk operator++(int) {
            Walk old = *this;
            ++*this;
            return old;
        }
        bool operator==(const Walk& other) const {
            const bool end = AtEnd(), otherEnd = other.AtEnd();
            return end || otherEnd ? end == otherEnd : _place == other._place;
        }

    private:
        bool AtEnd() const { return !_table || _place >= _table->_slots.size(); }
        void Skip() {
            while (!AtEnd() && !_table->_slots[_place].used) ++_place;
        }
        Table* _table = nullptr;
        size_t _place = 0;
    };

public:
    using iterator = Walk<OrderedTable, Entry>;
    using const_iterator = Walk<const OrderedTable, const Entry>;

    size_t size() const { return _count; }
    bool empty() const { return _count == 0; }
    bool contains(const Key& key) const { return Place(key) >= 0; }
    iterator begin() { return {this, 0}; }
    iterator end() { return {this, _slots.size()}; }
    const_iterator begin() const { return {this, 0}; }
    const_iterator end() const { return {this, _slots.size()}; }
    iterator find(const Key& key) { return {this, PlaceOrEnd(key)}; }
    const_iterator find(const Key& key) const { return {this, PlaceOrEnd(key)}; }

    // Does nothing when the key is there already. Answers the entry's place and whether it is new.
    std::pair<iterator, bool> insert(Entry entry) {
        const Key& key = KeyOf()(entry);
        if (const int known = Place(key); known >= 0) return {{this, size_t(known)}, false};
        const size_t hash = std::hash<Key>()(key);
        int place = _free;
        if (place >= 0) {
            _free = _slots[size_t(place)].next;
        } else {
            place = int(_slots.size());
            _slots.emplace_back();
            if (_slots.size() > _buckets.size()) Grow();
        }
        Slot& slot = _slots[size_t(place)];
        int& bucket = _buckets[hash & (_buckets.size() - 1)];
        slot.entry = std::move(entry);
        slot.hash = hash;
        slot.next = bucket;
        slot.used = true;
        bucket = place;
        ++_count;
        return {{this, size_t(place)}, true};
    }

    size_t erase(const Key& key) {
        if (_buckets.empty()) return 0;
        int* link = &_buckets[std::hash<Key>()(key) & (_buckets.size() - 1)];
        while (*link >= 0) {
            Slot& slot = _slots[size_t(*link)];
            if (KeyOf()(slot.entry) == key) {
                const int place = *link;
                *link = slot.next;
                slot.entry = Entry{};
                slot.used = false;
                slot.next = _free;
                _free = place;
                --_count;
                return 1;
            }
            link = &slot.next;
        }
        return 0;
    }

    void clear() {
        _slots.clear();
        _buckets.clear();
        _free = -1;
        _count = 0;
    }

protected:
    int Place(const Key& key) const {
        if (_buckets.empty()) return -1;
        int place = _buckets[std::hash<Key>()(key) & (_buckets.size() - 1)];
        while (place >= 0 && !(KeyOf()(_slots[size_t(place)].entry) == key)) place = _slots[size_t(place)].next;
        return place;
    }
    Entry& At(int place) { return _slots[size_t(place)].entry; }
    const Entry& At(int place) const { return _slots[size_t(place)].entry; }

private:
    size_t PlaceOrEnd(const Key& key) const {
        const int place = Place(key);
        return place < 0 ? _slots.size() : size_t(place);
    }
    void Grow() {
        _buckets.assign(_buckets.empty() ? 8 : _buckets.size() * 2, -1);
        for (size_t i = 0; i < _slots.size(); i++) {
            if (!_slots[i].used) continue;
            int& bucket = _buckets[_slots[i].hash & (_buckets.size() - 1)];
            _slots[i].next = bucket;
            bucket = int(i);
        }
    }

    std::vector<Slot> _slots;
    std::vector<int> _buckets;  // a power of two
    int _free = -1;
    size_t _count = 0;
};

struct KeyOfPair {
    template <class Pair>
    const auto& operator()(const Pair& pair) const {
        return pair.first;
    }
};
struct KeyItself {
    template <class Key>
    const Key& operator()(const Key& key) const {
        return key;
    }
};

template <class Key, class Value>
class OrderedMap : public OrderedTable<std::pair<Key, Value>, Key, KeyOfPair> {
public:
    OrderedMap() = default;
    OrderedMap(std::initializer_list<std::pair<Key, Value>> entries) {
        for (const auto& entry : entries) this->insert(entry);
    }
    Value& operator[](const Key& key) { return this->insert({key, Value{}}).first->second; }
    Value& at(const Key& key) { return const_cast<Value&>(std::as_const(*this).at(key)); }
    const Value& at(const Key& key) const {
        const int place = this->Place(key);
        assert(place >= 0 && "no such key");
        return this->At(place).second;
    }
    // None when the key is missing.
    Value* Find(const Key& key) { return const_cast<Value*>(std::as_const(*this).Find(key)); }
    const Value* Find(const Key& key) const {
        const int place = this->Place(key);
        return place < 0 ? nullptr : &this->At(place).second;
    }
};

template <class Key>
class OrderedSet : public OrderedTable<Key, Key, KeyItself> {
public:
    OrderedSet() = default;
    OrderedSet(std::initializer_list<Key> keys) {
        for (const Key& key : keys) this->insert(key);
    }
};
