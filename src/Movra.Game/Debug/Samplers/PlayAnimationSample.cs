namespace Movra.Game;

/// <summary>
/// Checks that animation clips (key A) and random numbers (key B) are exactly reproducible. The keys C to H run other
/// tests and measurements.
/// </summary>
public sealed class PlayAnimationSample : AnimationSampler
{
    private const int NumbersPerSeed = 100_000;

    public int runs = 1000;
    public int rounds = 10_000;

    private int frame;

    protected override void OnFrame()
    {
        if (Keys.WasPressed(Key.A))
            CheckClip();
        else if (Keys.WasPressed(Key.B))
            CheckSeeds();
        else if (Keys.WasPressed(Key.H))
            CheckRounding();
        else if (Keys.WasPressed(Key.C))
            LogPositions();
        else if (Keys.WasPressed(Key.D))
            CopyChild();
        else if (Keys.IsDown(Key.E))
            CompareSteps();
        else if (Keys.WasPressed(Key.F))
            Measure("load", LoadModels);
        else if (Keys.WasPressed(Key.G))
            Measure("texts", SearchTexts);
    }

    private static float[] DrawRandomNumbers(uint seed)
    {
        var random = new XRandom();
        random.SetSeed(seed);
        return [.. Enumerable.Range(0, NumbersPerSeed).Select(_ => random.value)];
    }

    private static bool AreEqual(float[] first, float[] second)
    {
        var equalCount = first.AsSpan().CommonPrefixLength(second);
        Log.Info(equalCount == first.Length
            ? "success"
            : FormattableString.Invariant($"faild:{equalCount} {first[equalCount]} {second[equalCount]}"));
        return equalCount == first.Length;
    }

    private static void CheckRounding()
    {
        var values = DrawRandomNumbers(12345);
        AreEqual(Array.ConvertAll(values, MathF.Truncate), Array.ConvertAll(values, MathF.Round));
    }

    private static void Measure(string name, Action action)
    {
        var watch = System.Diagnostics.Stopwatch.StartNew();
        action();
        Log.Info($"{name}: {watch.ElapsedMilliseconds} ms");
    }

    private static void LoadModels()
    {
        foreach (var table in (ReadOnlySpan<string>)["hero", "monster"])
            foreach (var unit in ConfigManager.Table(table).Values.OfType<JsonTree>())
                ResourceManager.Load<Template>(unit.GetString("res_path"));
    }

    private static void SearchTexts()
    {
        const string Text = "ssss";
        for (var i = 0; i < 10_000; i++)
            _ = (Text.IndexOf('.', StringComparison.Ordinal), Text.Contains('.', StringComparison.Ordinal),
                Text.Split('.'));
    }

    private void CheckSeeds()
    {
        for (var round = 0; round < rounds; round++)
        {
            var seed = (uint)GlobalManager.GetRandomRangeInt(0, NumbersPerSeed);
            if (!AreEqual(DrawRandomNumbers(seed), DrawRandomNumbers(seed)))
                return;
        }
    }

    /// <summary>
    /// Plays the clip from its beginning and returns the position of each part of the figure after each step.
    /// </summary>
    private List<(string Name, Vector3 Local, Vector3 World, int Step)> RecordPositions(int steps)
    {
        var positions = new List<(string, Vector3, Vector3, int)>();
        var parts = DebugInfo.WithDescendants(Object).Skip(1).ToList();
        SetClipTime();
        for (var step = 0; step < steps; step++)
        {
            ClipPlayer.Step(SecondsPerStep);
            foreach (var part in parts)
                positions.Add((part.Name, part.Transform.LocalPosition, part.Transform.Position, step));
        }
        return positions;
    }

    private void CheckClip()
    {
        var reference = RecordPositions(100);
        var differs = false;
        for (var run = 1; run < runs && !differs; run++)
        {
            foreach (var (now, first) in RecordPositions(100).Zip(reference)
                .Where(static pair => pair.First.World != pair.Second.World))
            {
                Log.Error($"{now.Name} {Format(now.World, "F2")} {Format(first.World, "F2")}");
                differs = true;
            }
        }
        if (!differs)
            Log.Info("success");
    }

    private void LogPositions()
    {
        Transform.Position = new Vector3(-7.200001f, 0.0005046633f, 1.299999f);
        Transform.Forward = new Vector3(0.9999999f, -1.814e-7f, 1.788e-7f);
        foreach (var (name, local, world, step) in RecordPositions(30))
            Log.Error($"{name} {Format(local)} {Format(world)} {step}");
    }

    /// <summary>
    /// Creates an empty object in the other figure, at the world position of this figure's descendant "a".
    /// </summary>
    private void CopyChild()
    {
        if (go!.FindDeep("a")?.Transform is not { Parent: { } parent } child)
            return;
        var copy = new SceneObject("", go).Transform;
        copy.LocalPosition = go.Transform.InverseTransformPoint(parent.TransformPoint(child.LocalPosition));
        (copy.LocalRotation, copy.LocalScale) =
            (parent.LocalRotation * child.LocalRotation, parent.LocalScale * child.LocalScale);
        Log.Info($"{Format(copy.LocalPosition)} {copy.LocalRotation}");
    }

    private void CompareSteps()
    {
        if (frame % 36 == 0)
            SetClipTime();
        ClipPlayer.Step(SecondsPerStep);
        Log.Info($"{++frame} {Format(AttachPointOf(Object))}{Format(AttachPointOf(go!))}");
    }
}
