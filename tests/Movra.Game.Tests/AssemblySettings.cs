// Tests can't run in parallel, because a process has only one game host.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
