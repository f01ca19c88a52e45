namespace Movra.Game;

/// <summary>
/// Base class of the dice models. Each die has one object per face. A throw plays the jump animation of the visible
/// face, then the fall animation of the face that has been rolled.
/// </summary>
public abstract class BaseRollDice : Component
{
    public const string jumpAnimName = "jump", fallAnimName = "fall";

    private readonly List<SceneObject[]> _dice = [];
    private int _rolledFace;
    private Action? _landed;

    /// <summary>
    /// Shows a dice model in a previewer, and passes the model's component to the callback when the model has loaded.
    /// </summary>
    public static void Preview<T>(XModelPreviewer previewer, string previewSetting, string model, Action<T> ready)
        where T : BaseRollDice, new()
    {
        if (previewer.loadModel.model is { } shown)
            ready(shown.CheckAddComponent<T>());
        else
            previewer.PreviewModel(previewSetting, model, 1, "", false, () =>
                ready(previewer.loadModel.model!.CheckAddComponent<T>()));
    }

    /// <summary>Called when an animation of a die's face has ended.</summary>
    public void AnimEnd(string clip, int dieIndex)
    {
        if (clip == jumpAnimName)
        {
            ShowFace(dieIndex, _rolledFace).Play(fallAnimName);
        }
        else if (clip == fallAnimName && _landed is { } landed)
        {
            _landed = null;
            landed();
        }
    }

    protected abstract void OnAwake();

    protected sealed override void OnCreated() => OnAwake();

    protected void AddDie(SceneObject dieObject)
    {
        SceneObject[] faces = [.. dieObject.GetSubObjects()];
        foreach (var face in faces)
        {
            var dieIndex = _dice.Count;
            face.NeedInChildren<DiceAnimEvent>().AnimEndEvent = clip => AnimEnd(clip, dieIndex);
        }
        _dice.Add(faces);
    }

    /// <summary>Shows the dice at rest with the given values, and cancels a throw in progress.</summary>
    protected void ShowAtRest(params ReadOnlySpan<int> values)
    {
        _landed = null;
        for (var dieIndex = 0; dieIndex < values.Length; dieIndex++)
            ShowFace(dieIndex, values[dieIndex]);
    }

    protected void Throw(int dieIndex, int value, Action landed)
    {
        (_rolledFace, _landed) = (value, landed);
        Array.Find(_dice[dieIndex], static face => face.ActiveSelf)!.NeedInChildren<Animator>().Play(jumpAnimName);
    }

    /// <param name="value">The face to show, counted from 1. A number outside the die's range shows the nearest
    /// face.</param>
    private Animator ShowFace(int dieIndex, int value)
    {
        var shown = _dice[dieIndex][Math.Clamp(value, 1, _dice[dieIndex].Length) - 1];
        foreach (var face in _dice[dieIndex])
            face.SetActive(face == shown);
        return shown.NeedInChildren<Animator>();
    }
}
