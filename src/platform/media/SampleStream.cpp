#include "media/SampleStream.h"
#include "base/Error.h"

namespace media {

SampleStream::SampleStream(MediaFile file, double startSeconds, int64_t passes)
    : _file(std::move(file))
    , _passes(passes)
    , _start(startSeconds)
    , _from(startSeconds)
    , _ring(room * 2)
{
}

// While the file is still arriving, reading stays some way behind: missing data would sound broken.
bool SampleStream::canGoOn() const
{
    return _file.has(std::max(_needed, _reader ? _reader->place() : 0) + Decoder::behind);
}

void SampleStream::fill()
{
    std::lock_guard lock(_filling);
    std::array<int16_t, 4096> block;
    try {
        while (!_isComplete && _written - _taken < ahead && canGoOn()) {
            if (!_reader) {
                _reader = std::make_unique<SampleReader>(_file);
                _reader->seek(_from);
            }
            size_t count = _reader->read(block);
            if (const size_t missing = _reader->missing()) { // it needs parts of the file that haven't arrived: wait for them
                reopen(missing);
                continue;
            }
            write(std::span(block).first(count));
            if (count < block.size())
                endPass();
        }
    } catch (const DataError&) {
        _hasFailed = true;
        _isComplete = true;
    }
    if (_isComplete)
        _reader = nullptr;
}

void SampleStream::goOnWith(MediaFile file)
{
    std::lock_guard lock(_filling);
    _file = std::move(file);
    reopen(0);
}

// The next reader begins where this one has ended.
void SampleStream::reopen(size_t needed)
{
    _reader = nullptr;
    _needed = needed;
    _from = (_firstPass < 0 ? _start : 0) + double(_written - _passBegan) / samplesPerSecond;
}

void SampleStream::endPass()
{
    bool isFirst = _firstPass < 0;
    int64_t length = _written - std::exchange(_passBegan, _written);
    (isFirst ? _firstPass : _pass) = length;
    if (--_passes > 0 && (length > 0 || isFirst))
        return _reader->repeat();
    std::array<int16_t, 4096> last;
    _reader->finish();
    write(std::span(last).first(_reader->read(last)));
    _hasFailed = _written == 0 && _start == 0;
    _isComplete = true;
}

void SampleStream::write(std::span<const int16_t> samples)
{
    size_t at = size_t(_written % room) * 2;
    size_t first = std::min(samples.size(), _ring.size() - at);
    std::copy_n(samples.begin(), first, _ring.begin() + ptrdiff_t(at));
    std::copy(samples.begin() + ptrdiff_t(first), samples.end(), _ring.begin());
    _written += int64_t(samples.size() / 2);
}

std::span<const int16_t> SampleStream::ready() const
{
    int64_t taken = _taken, at = taken % room;
    int64_t count = std::min(_written - taken, room - at);
    return std::span(_ring).subspan(size_t(at) * 2, size_t(count) * 2);
}

void SampleStream::take(size_t samples)
{
    _taken += int64_t(samples);
}

double SampleStream::position() const
{
    int64_t taken = _taken, first = _firstPass, pass = _pass;
    if (first < 0 || taken < first)
        return _start + double(taken) / samplesPerSecond;
    int64_t within = pass > 0 ? (taken - first) % pass : taken - first;
    return double(within) / samplesPerSecond;
}

}
