namespace Movra.Game;

/// <summary>
/// A model of dice. Each die holds an object for each face; a throw lets the one that is shown jump, and the wanted one
/// fall.
/// </summary>
public abstract class BaseRollDice : Component
{
    public const string jumpAnimName = "jump", fallAnimName = "fall";

    private readonly List<SceneObject[]> _dice = [];
    private int _face;
    private Action? _landed;

    /// <summary>Shows a model in a previewer, and hands its dice on when it is there.</summary>
    public static void Preview<T>(XModelPreviewer view, string setting, string model, Action<T> ready)
        where T : BaseRollDice, new()
    {
        if (view.loadModel.model is { } shown)
            ready(shown.CheckAddComponent<T>());
        else
            view.PreviewModel(setting, model, 1, "", false, () => ready(view.loadModel.model!.CheckAddComponent<T>()));
    }

    /// <summary>The clip of a die's face is over.</summary>
    public void AnimEnd(string clip, int die)
    {
        if (clip == jumpAnimName)
        {
            ShowDice(die, _face).Play(fallAnimName);
        }
        else if (clip == fallAnimName && _landed is { } landed)
        {
            _landed = null;
            landed();
        }
    }

    protected abstract void OnAwake();

    protected sealed override void OnCreated() => OnAwake();

    protected void InitDice(SceneObject dice)
    {
        SceneObject[] faces = [.. dice.GetSubObjects()];
        foreach (var face in faces)
        {
            var die = _dice.Count;
            face.NeedInChildren<DiceAnimEvent>().AnimEndEvent = clip => AnimEnd(clip, die);
        }
        _dice.Add(faces);
    }

    /// <summary>Lays the dice down, and forgets a throw that is under way.</summary>
    protected void Rest(params ReadOnlySpan<int> values)
    {
        _landed = null;
        for (var die = 0; die < values.Length; die++)
            ShowDice(die, values[die]);
    }

    protected void Throw(int die, int value, Action landed)
    {
        (_face, _landed) = (value, landed);
        Array.Find(_dice[die], static face => face.ActiveSelf)!.NeedInChildren<Animator>().Play(jumpAnimName);
    }

    /// <param name="value">One that the die doesn't have shows the nearest.</param>
    private Animator ShowDice(int die, int value)
    {
        var shown = _dice[die][Math.Clamp(value, 1, _dice[die].Length) - 1];
        foreach (var face in _dice[die])
            face.SetActive(face == shown);
        return shown.NeedInChildren<Animator>();
    }
}
