#include "vector/AllKernels.h"

const NVectorKernels AVXKernels = AllKernels;
