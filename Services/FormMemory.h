#pragma once
#include <boost/asio/ip/address.hpp>
#include <map>
#include <mutex>

// The memory of forms that arrive, and of answers until they are read. Small ones
// always have room. Of the rest, all who come from one address may have a quarter of
// what the others leave free, so neither one of them nor some together take it all.
class FormMemory {
public:
    using Address = boost::asio::ip::address;

    // What a form has of it, and then its answer.
    class Share {
    public:
        Share(FormMemory& memory, const Address& of) : _memory(memory), _of(of) {}
        Share(const Share&) = delete;
        ~Share() { _memory.GiveBack(_of, _bytes); }
        // To be called as there is more of it. Answers whether there is room for so much.
        bool Grow(uint64_t bytes) {
            if (bytes <= small || bytes <= _bytes) return true;
            if (!_memory.Take(_of, bytes - _bytes)) return false;
            _bytes = bytes;
            return true;
        }

    private:
        FormMemory& _memory;
        const Address _of;
        uint64_t _bytes = 0;
    };

private:
    static constexpr uint64_t small = 32 << 10, all = 256 << 20;

    bool Take(const Address& of, uint64_t bytes) {
        const std::lock_guard guard(_lock);
        const auto known = _taken.find(of);
        const uint64_t its = known == _taken.end() ? 0 : known->second, leftByOthers = all - (_takenByAll - its);
        if (its + bytes > leftByOthers / 4) return false;
        _taken[of] = its + bytes;
        _takenByAll += bytes;
        return true;
    }
    void GiveBack(const Address& of, uint64_t bytes) {
        if (!bytes) return;
        const std::lock_guard guard(_lock);
        _takenByAll -= bytes;
        if (!(_taken[of] -= bytes)) _taken.erase(of);
    }

    std::mutex _lock;
    std::map<Address, uint64_t> _taken;
    uint64_t _takenByAll = 0;
};
