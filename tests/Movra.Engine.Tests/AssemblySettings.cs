// Tests run one after the other, because only one game host can exist at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
