namespace Movra.Game;

/// <summary>A box with an item.</summary>
public sealed class ItemBoxController : BoxController
{
    private StdCallbackFunc? m_onOpened;

    public JsonTree? item { get; private set; }

    public void Init(JsonTree item, StdCallbackFunc? cb)
    {
        (this.item, m_onOpened) = (item, cb);
        Close();
        DelayCall(AutoOpenSeconds, _ => OpenBox());
    }

    public void SetOpenBoxCB(StdCallbackFunc? cb) => m_onOpened = cb;

    protected override void OnOpened() => m_onOpened?.Invoke();
}
