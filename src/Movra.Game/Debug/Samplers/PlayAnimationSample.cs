namespace Movra.Game;

/// <summary>
/// Checks that animation clips and random numbers are exactly reproducible (keys A, B and H), and logs positions and
/// durations (keys C to G).
/// </summary>
public sealed class PlayAnimationSample : AnimationSampler
{
    private const int Draws = 100_000;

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
            LogPlaces();
        else if (Keys.WasPressed(Key.D))
            CopyChild();
        else if (Keys.IsDown(Key.E))
            CompareSteps();
        else if (Keys.WasPressed(Key.F))
            Measure("load", LoadModels);
        else if (Keys.WasPressed(Key.G))
            Measure("texts", SearchTexts);
    }

    private static float[] Draw(uint seed)
    {
        var random = new XRandom();
        random.SetSeed(seed);
        return [.. Enumerable.Range(0, Draws).Select(_ => random.value)];
    }

    private static bool AreEqual(float[] first, float[] second)
    {
        var same = first.AsSpan().CommonPrefixLength(second);
        Log.Info(same == first.Length
            ? "success"
            : FormattableString.Invariant($"faild:{same} {first[same]} {second[same]}"));
        return same == first.Length;
    }

    private static void CheckRounding()
    {
        var values = Draw(12345);
        AreEqual(Array.ConvertAll(values, MathF.Truncate), Array.ConvertAll(values, MathF.Round));
    }

    private static void Measure(string name, Action work)
    {
        var watch = System.Diagnostics.Stopwatch.StartNew();
        work();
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
            var seed = (uint)GlobalManager.GetRandomRangeInt(0, Draws);
            if (!AreEqual(Draw(seed), Draw(seed)))
                return;
        }
    }

    /// <summary>
    /// Returns the position of each part of the figure after each step from the beginning of the clip.
    /// </summary>
    private List<(string Name, Vector3 Local, Vector3 World, int Step)> Sample(int steps)
    {
        var places = new List<(string, Vector3, Vector3, int)>();
        var parts = DebugInfo.WithDescendants(Object).Skip(1).ToList();
        MoveTo();
        for (var step = 0; step < steps; step++)
        {
            ClipPlayer.Step(Step);
            foreach (var part in parts)
                places.Add((part.Name, part.Transform.LocalPosition, part.Transform.Position, step));
        }
        return places;
    }

    private void CheckClip()
    {
        var reference = Sample(100);
        var differs = false;
        for (var run = 1; run < runs && !differs; run++)
        {
            foreach (var (now, first) in Sample(100).Zip(reference)
                .Where(static pair => pair.First.World != pair.Second.World))
            {
                Log.Error($"{now.Name} {Format(now.World, "F2")} {Format(first.World, "F2")}");
                differs = true;
            }
        }
        if (!differs)
            Log.Info("success");
    }

    private void LogPlaces()
    {
        Transform.Position = new Vector3(-7.200001f, 0.0005046633f, 1.299999f);
        Transform.Forward = new Vector3(0.9999999f, -1.814e-7f, 1.788e-7f);
        foreach (var (name, local, world, step) in Sample(30))
            Log.Error($"{name} {Format(local)} {Format(world)} {step}");
    }

    /// <summary>Copies the position of the nested object "a" to the other figure, where it creates a marker.</summary>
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
            MoveTo();
        ClipPlayer.Step(Step);
        Log.Info($"{++frame} {Format(AttachPointOf(Object))}{Format(AttachPointOf(go!))}");
    }
}
