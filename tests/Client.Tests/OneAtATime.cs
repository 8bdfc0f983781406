// The game runs on one thread and keeps its state in one place: so do its tests.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
