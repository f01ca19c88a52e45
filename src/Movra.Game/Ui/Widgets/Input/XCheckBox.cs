namespace Movra.Game;

/// <summary>A check box that can refuse changes.</summary>
public sealed class XCheckBox : XUIBehaviour
{
    private BoolDelegate? m_cb;

    public bool isCheck { get; private set; }

    /// <summary>Whether clicks of the player are refused.</summary>
    public bool disable { get; private set; }

    private Toggle? Toggle => Object.GetComponentInChildren<Toggle>();

    /// <summary>Sets the callback that receives the state after each change, and also after a refused click.</summary>
    public void SetListener(BoolDelegate? cb) => m_cb = cb;

    /// <summary>Sets the state without calling the listener.</summary>
    public void Init(bool isCheck)
    {
        this.isCheck = isCheck;
        Toggle?.SetSilently(isCheck);
    }

    public void SetCheck(bool isCheck)
    {
        this.isCheck = isCheck;
        if (Toggle is { } toggle)
            toggle.Value = isCheck;
    }

    public void SetDisable(bool disable) => this.disable = disable;

    protected override void OnStart()
    {
        if (Toggle is not { } toggle)
            return;
        toggle.Handlers.Remove(OnChanged);
        toggle.Handlers.Add(OnChanged);
    }

    private void OnChanged(bool value)
    {
        if (disable)
            Toggle!.SetSilently(isCheck);
        else
            isCheck = value;
        m_cb?.Invoke(isCheck);
    }
}
