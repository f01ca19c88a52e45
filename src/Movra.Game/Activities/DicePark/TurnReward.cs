namespace Movra.Game;

/// <summary>
/// The dice park's board: a loop of cells, on which a marker moves by the numbers that the server has rolled.
/// </summary>
[RequiresChild("FxRoot")]
public class TurnReward : Component
{
    private const string Shadow = "item_shadow";

    private readonly Dictionary<int, int> extraStepsByCell = [];
    private readonly HashSet<int> multiplierCells = [];
    private List<SceneObject> _cells = [];
    private BasePool? _pool;
    private int cellCount;

    public float waitTime { get; set; } = 0.1f;

    public float flickerTime { get; set; } = 0.3f;

    public int flickerNum { get; set; } = 4;

    public Color flickerColor { get; set; } = new(1, 1, 1, 100 / 255f);

    /// <summary>The duration of the flip of a cell that grants extra steps, in seconds.</summary>
    public float addTime { get; set; } = 0.3f;

    /// <summary>The duration of the pulse of a cell that multiplies prizes, in seconds.</summary>
    public float mulTime { get; set; } = 0.3f;

    public float mulScale { get; set; } = 1.2f;

    public float shadowTime { get; set; } = 0.3f;

    /// <summary>The index of the cell on which the marker stands.</summary>
    public int curStep { get; private set; }

    private BasePool Pool => _pool ??= new BasePool(Object.FindDeep("FxRoot"));

    private SceneObject Marker => Object.Need("TurnItem");

    /// <summary>
    /// Returns the rotation of a cell's flip animation, which depends on the cell's side of the board.
    /// </summary>
    public static Vector3 GetRotate(int index) =>
        index switch { <= 5 => new(0, -180, 0), <= 10 => new(-180, 0, 0), <= 16 => new(0, 180,
            0), _ => new(180, 0, 0) };

    public void UpdateItems(JsonTree cellRows)
    {
        (_cells, cellCount) = ([.. Object.Need("Items").GetSubObjects()], cellRows.Count);
        extraStepsByCell.Clear();
        multiplierCells.Clear();
        foreach (var (key, row) in cellRows.SubTrees().TakeWhile(row => row.Key.AsNumber() < cellCount))
        {
            var cell = key.AsNumber();
            var box = _cells[key.AsNumber()].Need<XZubViewBox>();
            if (row.GetInt("big_gift") is not 0 and var steps)
            {
                box.SetMultiple($"+{steps}");
                extraStepsByCell[cell] = steps;
            }
            else if (row.GetInt("multiple") is >= 2 and var factor)
            {
                box.SetMultiple($"x{factor}");
                multiplierCells.Add(cell);
            }
            else if (row.Goods("show") is [.., var prize])
            {
                box.SetItem(prize.id, prize.count, true, true);
            }
        }
    }

    /// <summary>Puts the marker on a cell. Cancels a move in progress without calling its callback.</summary>
    public void InitStep(int step)
    {
        StopAllRoutines();
        Tween.StopAll(Marker);
        Marker.GetWidget<Widget>("selected").Color = Color.White;
        foreach (var cell in _cells)
        {
            Tween.StopAll(cell);
            (cell.Transform.LocalScale, cell.Transform.LocalEulerAngles) = (Vector3.One, Vector3.Zero);
        }
        TurnItemTo(step);
    }

    /// <summary>Moves the marker by each of the thrown numbers.</summary>
    public void Turn(List<int> steps, Action endCallBack) => StartRoutine(Walk(steps, endCallBack));

    /// <summary>Puts the marker on a cell without an animation.</summary>
    public void TurnItemTo(int step)
    {
        curStep = Math.Max(0, step) % cellCount;
        Marker.Transform.LocalPosition = _cells[curStep].Transform.LocalPosition;
    }

    private IEnumerator Walk(List<int> throws, Action ended)
    {
        foreach (var (i, pips) in throws.Index())
        {
            for (var stepsLeft = pips; stepsLeft > 0; stepsLeft--)
            {
                GenerateShadow(curStep);
                TurnItemTo(curStep + 1);
                yield return Wait.Seconds(waitTime);
                if (stepsLeft > 1 || !extraStepsByCell.TryGetValue(curStep, out var extraSteps))
                    continue;
                Tween.RotateBy(_cells[curStep], GetRotate(curStep), addTime).Ease(Easing.Linear).Repeat(2,
                    pingPong: true);
                yield return Wait.Seconds(addTime);
                stepsLeft += extraSteps;
            }
            var isLast = i == throws.Count - 1;
            if (multiplierCells.Contains(curStep))
            {
                Tween.Scale(_cells[curStep], Vector3.One * mulScale, mulTime / 2).Repeat(2, pingPong: true);
                UIMgr.instance.PlayFX(_cells[curStep].Need<Widget>(), "ui/zhuanpan_bom", 1.5f);
            }
            yield return multiplierCells.Contains(curStep) && !isLast ? Wait.Seconds(mulTime) : Flicker();
        }
        ended();
    }

    private Tween Flicker() =>
        Tween.Tint(Marker, flickerColor, flickerTime).Ease(Easing.Linear).Repeat(flickerNum, pingPong: true);

    private void GenerateShadow(int index)
    {
        var shadow = Pool.GetObject(Shadow, "ui/turn_item_shadow", _cells[index].Transform.Position, Space.World);
        shadow.Need<Widget>().Alpha = 1;
        Tween.Alpha(shadow, 0, shadowTime).Ease(Easing.Linear).Then(() => Pool.Recycle(shadow, Shadow));
    }
}
