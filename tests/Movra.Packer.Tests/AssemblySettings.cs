// Checking templates takes the one game host that there can be at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
