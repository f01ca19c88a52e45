// Tests run one after the other: checking templates needs a game host, and only one can exist at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
