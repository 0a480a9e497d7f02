// There is one engine in a process, so tests take turns.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
