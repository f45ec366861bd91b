#include <algorithm>
#include <fftw3.h>

#include "benchmarks/Comparison.h"
#include "vector/fft/NRealFFT.h"

/** Forth and back, in place and out of place for the peer, which is faster so. */
static void CompareRealFFT(int order) {
    const int count = 1 << order;
    const auto data = fftwf_alloc_real(count), samples = fftwf_alloc_real(count);
    const auto bins = fftwf_alloc_complex(count / 2 + 1);
    const auto forward = fftwf_plan_dft_r2c_1d(count, samples, bins, FFTW_PATIENT);
    const auto inverse = fftwf_plan_dft_c2r_1d(count, bins, samples, FFTW_PATIENT);
    std::fill_n(data, count, 0.0f);
    std::fill_n(samples, count, 0.0f);

    NRealFFT fft(order, NFFTScaling::Inverse);
    Compare(
        "real transform, forth and back", count, "FFTW",
        [&] {
            fft.Forward(data);
            fft.Inverse(data);
        },
        [&] {
            fftwf_execute(forward);
            fftwf_execute(inverse);
        });

    fftwf_destroy_plan(forward);
    fftwf_destroy_plan(inverse);
    fftwf_free(data);
    fftwf_free(samples);
    fftwf_free(bins);
}

static BenchmarkGroup realFFT([] {
    for (int order = 7; order <= 14; ++order) CompareRealFFT(order);
});
