// Hash map and set with a deterministic iteration order, on which the game's rules depend: insertion order, except that
// a new entry reuses the most recently freed slot.
#pragma once
#include <cassert>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <utility>
#include <vector>

// Stores entries in a vector of slots and finds them through hash buckets, each the head of a
// chain of slot indices. Insert takes the slot freed last or appends one, then links it at the
// front of its chain; erase unlinks the slot and puts it on the free list. Iteration walks the
// slots in index order and skips free ones, so neither hashes nor bucket count affect the order.
// For example, after a, b, c, erasing a and inserting d gives d, b, c.
template <class Entry, class Key, class KeyOf>
class OrderedTable {
    struct Slot {
        Entry entry{};
        size_t hash = 0;
        int next = -1;  // next in the bucket's chain or, for a free slot, in the free list
        bool used = false;
    };

    // Erasing the current entry is fine: its slot stays in place and ++ moves on to the next used
    // one. An entry inserted into a slot already passed is not visited.
    template <class Table, class Item>
    class Iterator {  // holds an index, so the table may change during iteration
    public:
        using difference_type = std::ptrdiff_t;
        using value_type = Entry;
        using reference = Item&;
        using pointer = Item*;
        using iterator_category = std::forward_iterator_tag;
        Iterator() = default;
        Iterator(Table* table, size_t index) : _table(table), _index(index) { Skip(); }
        // The key must not be changed through this reference, or the entry would sit in the wrong
        // bucket's chain.
        Item& operator*() const { return _table->_slots[_index].entry; }
        Item* operator->() const { return &**this; }
        Iterator& operator++() {
            ++_index;
            Skip();
            return *this;
        }
        Iterator operator++(int) {
            Iterator old = *this;
            ++*this;
            return old;
        }
        // All iterators at the end are equal, whatever their index, and so is a default one.
        bool operator==(const Iterator& other) const {
            const bool end = AtEnd(), otherEnd = other.AtEnd();
            return end || otherEnd ? end == otherEnd : _index == other._index;
        }

    private:
        bool AtEnd() const { return !_table || _index >= _table->_slots.size(); }
        void Skip() {
            while (!AtEnd() && !_table->_slots[_index].used) ++_index;
        }
        Table* _table = nullptr;
        size_t _index = 0;
    };

public:
    using iterator = Iterator<OrderedTable, Entry>;
    using const_iterator = Iterator<const OrderedTable, const Entry>;

    size_t size() const { return _count; }
    bool empty() const { return _count == 0; }
    bool contains(const Key& key) const { return IndexOf(key) >= 0; }
    iterator begin() { return {this, 0}; }
    iterator end() { return {this, _slots.size()}; }
    const_iterator begin() const { return {this, 0}; }
    const_iterator end() const { return {this, _slots.size()}; }
    iterator find(const Key& key) { return {this, IndexOrEnd(key)}; }
    const_iterator find(const Key& key) const { return {this, IndexOrEnd(key)}; }

    // Does nothing if the key exists. Returns the entry and whether it was inserted.
    std::pair<iterator, bool> insert(Entry entry) {
        const Key& key = KeyOf()(entry);
        if (const int known = IndexOf(key); known >= 0) return {{this, size_t(known)}, false};
        // Taken before the entry is moved from below, because `key` refers into it.
        const size_t hash = std::hash<Key>()(key);
        int index = _free;
        if (index >= 0) {
            _free = _slots[size_t(index)].next;
        } else {
            index = int(_slots.size());
            // This may move all entries, so pointers and references to them don't survive an
            // insert, while iterators, being indices, do.
            _slots.emplace_back();
            // Keeps at least one bucket per slot: the 1st slot makes 8 buckets, the 9th makes 16.
            // The new slot is still unused, so Grow leaves it out and it is linked only once,
            // below.
            if (_slots.size() > _buckets.size()) Grow();
        }
        Slot& slot = _slots[size_t(index)];
        // Looked up after Grow, which replaces the buckets.
        int& bucket = _buckets[hash & (_buckets.size() - 1)];
        slot.entry = std::move(entry);
        slot.hash = hash;
        slot.next = bucket;
        slot.used = true;
        bucket = index;
        ++_count;
        return {{this, size_t(index)}, true};
    }

    size_t erase(const Key& key) {
        if (_buckets.empty()) return 0;
        // Points at whichever index leads to the current slot, the bucket's head or the previous
        // slot's `next`, so unlinking is the same for both.
        int* link = &_buckets[std::hash<Key>()(key) & (_buckets.size() - 1)];
        while (*link >= 0) {
            Slot& slot = _slots[size_t(*link)];
            if (KeyOf()(slot.entry) == key) {
                const int index = *link;
                *link = slot.next;
                // Releases what the entry held now, not when the slot is reused.
                slot.entry = Entry{};
                slot.used = false;
                // The free list is last in, first out: after erasing slot 0 and then slot 1, the
                // next insert takes 1, the one after it 0.
                slot.next = _free;
                _free = index;
                --_count;
                return 1;
            }
            link = &slot.next;
        }
        return 0;
    }

    // Forgets the free list as well, so the order starts afresh from slot 0.
    void clear() {
        _slots.clear();
        _buckets.clear();
        _free = -1;
        _count = 0;
    }

protected:
    // Returns -1 if the key is missing. Chains hold only used slots, so a blank entry left by
    // erase can't match.
    int IndexOf(const Key& key) const {
        if (_buckets.empty()) return -1;
        int index = _buckets[std::hash<Key>()(key) & (_buckets.size() - 1)];
        while (index >= 0 && !(KeyOf()(_slots[size_t(index)].entry) == key)) index = _slots[size_t(index)].next;
        return index;
    }
    Entry& At(int index) { return _slots[size_t(index)].entry; }
    const Entry& At(int index) const { return _slots[size_t(index)].entry; }

private:
    size_t IndexOrEnd(const Key& key) const {
        const int index = IndexOf(key);
        return index < 0 ? _slots.size() : size_t(index);
    }
    // Doubles the buckets and rebuilds every chain from the stored hashes, without hashing keys
    // again. Hashes 21 and 29 share bucket 5 of 8, but go to 5 and 13 of 16. Slots don't move, so
    // the iteration order stays.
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
    // The power of two lets `hash & (size - 1)` pick a bucket. Empty until the first insert, which
    // lookups and erase check for.
    std::vector<int> _buckets;  // its size is a power of two
    // Head of the free list, -1 if no slot is free.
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

// A table of key and value pairs, found by the key alone. References to values last only until the
// next insert, which may move them, or until their entry is erased.
template <class Key, class Value>
class OrderedMap : public OrderedTable<std::pair<Key, Value>, Key, KeyOfPair> {
public:
    OrderedMap() = default;
    OrderedMap(std::initializer_list<std::pair<Key, Value>> entries) {
        // Of entries with equal keys the first one wins, since insert ignores later ones.
        for (const auto& entry : entries) this->insert(entry);
    }
    // A missing key is added with a default value, so reading this way can grow the map; Find and
    // at don't add.
    Value& operator[](const Key& key) { return this->insert({key, Value{}}).first->second; }
    Value& at(const Key& key) { return const_cast<Value&>(std::as_const(*this).at(key)); }
    const Value& at(const Key& key) const {
        const int index = this->IndexOf(key);
        // The key must exist. Only the assert checks it, and NDEBUG removes that.
        assert(index >= 0 && "no such key");
        return this->At(index).second;
    }
    // Null if the key is missing.
    Value* Find(const Key& key) { return const_cast<Value*>(std::as_const(*this).Find(key)); }
    const Value* Find(const Key& key) const {
        const int index = this->IndexOf(key);
        return index < 0 ? nullptr : &this->At(index).second;
    }
};

// A table whose entries are their own keys; adding a known key keeps its place in the order.
template <class Key>
class OrderedSet : public OrderedTable<Key, Key, KeyItself> {
public:
    OrderedSet() = default;
    OrderedSet(std::initializer_list<Key> keys) {
        for (const Key& key : keys) this->insert(key);
    }
};
