#include "display/JpegXr.h"
#include "base/Error.h"
#include <csignal>
#include <cstddef>
#include <linux/audit.h>
#include <linux/filter.h>
#include <linux/seccomp.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>
#define __ANSI__ // the library was built with these settings
#define DISABLE_PERF_MEASUREMENT
#include <JXRGlue.h>
#undef min
#undef max

namespace display {

namespace {

// The only library for this format crashes on broken files. So it runs in a process of its own that can only use its own memory.
// If that process crashes, the picture counts as broken.
struct Sheet {
    uint32_t channels, flags; // of the pixels that follow
};

constexpr int longestWork = 20; // seconds
constexpr size_t room = 1 << 16; // behind the pixels, because the library writes whole blocks

[[noreturn]] void refuse()
{
    throw DataError("Broken JPEG XR picture.");
}

size_t strideOf(PixelSize size)
{
    return (size_t(size.width) * 4 + 127) / 128 * 128;
}

bool giveUpTheWorld()
{
#if defined(__x86_64__)
    constexpr uint32_t machine = AUDIT_ARCH_X86_64;
#elif defined(__aarch64__)
    constexpr uint32_t machine = AUDIT_ARCH_AARCH64;
#endif
    constexpr uint32_t calls[]
        = {__NR_mmap, __NR_munmap, __NR_mremap, __NR_mprotect, __NR_madvise, __NR_brk, __NR_futex, __NR_exit, __NR_exit_group};
    std::vector<sock_filter> rules
        = {BPF_STMT(BPF_LD | BPF_W | BPF_ABS, offsetof(seccomp_data, arch)), BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, machine, 1, 0),
            BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_KILL_PROCESS), BPF_STMT(BPF_LD | BPF_W | BPF_ABS, offsetof(seccomp_data, nr))};
    for (const uint32_t call : calls) {
        rules.push_back(BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, call, 0, 1));
        rules.push_back(BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ALLOW));
    }
    rules.push_back(BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ERRNO | EPERM));
    const sock_fprog filter{static_cast<unsigned short>(rules.size()), rules.data()};
    return prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0) == 0 && prctl(PR_SET_SECCOMP, SECCOMP_MODE_FILTER, &filter) == 0;
}

// Runs in the separate process.
bool decode(const Bytes& file, PixelSize size, Sheet& sheet)
{
    PKFactory* factory = nullptr;
    PKImageDecode* decoder = nullptr;
    WMPStream* stream = nullptr;
    if (PKCreateFactory(&factory, PK_SDK_VERSION) != WMP_errSuccess
        || factory->CreateStreamFromMemory(&stream, const_cast<uint8_t*>(file.data()), file.size()) != WMP_errSuccess
        || PKImageDecode_Create_WMP(&decoder) != WMP_errSuccess || decoder->Initialize(decoder, stream) != WMP_errSuccess)
        return false;
    PKPixelFormatGUID name;
    PKPixelInfo pixels{.pGUIDPixFmt = &name};
    auto& all = decoder->WMP.wmiI;
    if (decoder->GetPixelFormat(decoder, &name) != WMP_errSuccess || PixelFormatLookup(&pixels, LOOKUP_FORWARD) != WMP_errSuccess
        || pixels.bdBitDepth != BD_8 || (pixels.cfColorFormat != CF_RGB && pixels.cfColorFormat != Y_ONLY) || pixels.cbitUnit > 32
        || all.cWidth != size_t(size.width) || all.cHeight != size_t(size.height))
        return false;
    all.cfColorFormat = pixels.cfColorFormat;
    all.bdBitDepth = pixels.bdBitDepth;
    all.cBitsPerUnit = pixels.cbitUnit;
    all.cThumbnailWidth = all.cROIWidth = all.cWidth;
    all.cThumbnailHeight = all.cROIHeight = all.cHeight;
    all.cROILeftX = all.cROITopY = 0;
    auto& way = decoder->WMP.wmiSCP;
    way.uAlphaMode = pixels.grBit & PK_pixfmtHasAlpha ? 2 : 0; // 2: with the colours
    way.bfBitstreamFormat = SPATIAL;
    way.sbSubband = SB_ALL;
    sheet = {pixels.cbitUnit / 8, uint32_t(pixels.grBit)};
    const PKRect whole{0, 0, size.width, size.height};
    return decoder->Copy(decoder, &whole, reinterpret_cast<uint8_t*>(&sheet + 1), uint32_t(strideOf(size))) == WMP_errSuccess;
}

[[noreturn]] void work(const Bytes& file, PixelSize size, Sheet& sheet)
{
    for (const int sign : {SIGSEGV, SIGBUS, SIGABRT, SIGFPE, SIGILL, SIGALRM})
        signal(sign, SIG_DFL); // no crash reports of the game for this process
    alarm(longestWork);
    const rlimit none{0, 0};
    const bool isAlone = setrlimit(RLIMIT_CORE, &none) == 0 && giveUpTheWorld();
    _exit(isAlone && decode(file, size, sheet) ? 0 : 1);
}

uint32_t numberAt(const Bytes& bytes, size_t at, size_t length)
{
    if (at > bytes.size() || length > bytes.size() - at)
        refuse();
    uint32_t number = 0;
    for (size_t i = length; i-- > 0;)
        number = number << 8 | bytes.data()[at + i];
    return number;
}

}

PixelSize jpegXrSize(const Bytes& bytes)
{
    constexpr uint32_t width = 0xBC80, height = 0xBC81, byte = 1, two = 3;
    const size_t list = numberAt(bytes, 4, 4), count = numberAt(bytes, list, 2);
    uint32_t sides[] = {0, 0};
    for (size_t i = 0; i < count; ++i) {
        const size_t entry = list + 2 + i * 12;
        const uint32_t tag = numberAt(bytes, entry, 2), kind = numberAt(bytes, entry + 2, 2);
        if (tag == width || tag == height)
            sides[tag - width] = numberAt(bytes, entry + 8, kind == byte ? 1 : kind == two ? 2 : 4);
    }
    return shownSize(sides[0], sides[1]);
}

Bitmap readJpegXr(const Bytes& bytes)
{
    const PixelSize size = jpegXrSize(bytes);
    const size_t stride = strideOf(size), length = sizeof(Sheet) + stride * size.height + room;
    void* shared = mmap(nullptr, length, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (shared == MAP_FAILED)
        throw std::bad_alloc();
    const std::shared_ptr<void> owner(shared, [length](void* memory) { munmap(memory, length); });
    Sheet& sheet = *static_cast<Sheet*>(shared);
    const pid_t worker = fork();
    if (worker == 0)
        work(bytes, size, sheet);
    int status = 0;
    while (worker > 0 && waitpid(worker, &status, 0) < 0 && errno == EINTR) { }
    const auto [channels, flags] = sheet; // copied: the other process has ended and can't change them
    if (worker < 0 || status != 0 || channels < 1 || channels > 4 || channels == 2)
        refuse();

    Bitmap bitmap(size.width, size.height);
    const bool isBlueFirst = flags & PK_pixfmtBGR, hasAlpha = channels == 4 && flags & PK_pixfmtHasAlpha;
    for (int y = 0; y < size.height; ++y) {
        const uint8_t* from = static_cast<const uint8_t*>(shared) + sizeof(Sheet) + stride * y;
        for (Pixel& pixel : bitmap.row(y)) {
            const uint8_t first = from[0], second = from[channels > 1 ? 1 : 0], third = from[channels > 1 ? 2 : 0];
            pixel = {isBlueFirst ? third : first, second, isBlueFirst ? first : third, hasAlpha ? from[3] : uint8_t(255)};
            if (pixel.alpha < 255 && !(flags & PK_pixfmtPreMul))
                pixel = Pixel::of(Color::of(pixel.red, pixel.green, pixel.blue), pixel.alpha / 255.);
            from += channels;
        }
    }
    return bitmap;
}

}
