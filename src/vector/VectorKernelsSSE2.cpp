#include "vector/AllKernels.h"

const NVectorKernels SSE2Kernels = AllKernels;
