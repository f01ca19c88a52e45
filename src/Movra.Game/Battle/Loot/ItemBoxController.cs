namespace Movra.Game;

/// <summary>A box with an item.</summary>
public sealed class ItemBoxController : BoxController
{
    private StdCallbackFunc? m_cb;

    public JsonTree? item { get; private set; }

    public void Init(JsonTree item, StdCallbackFunc? cb)
    {
        (this.item, m_cb) = (item, cb);
        Close();
        DelayCall(m_keepTime, _ => OpenBox());
    }

    public void SetOpenBoxCB(StdCallbackFunc? cb) => m_cb = cb;

    protected override void OnOpened() => m_cb?.Invoke();
}
