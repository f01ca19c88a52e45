namespace Movra.Game;

/// <summary>A sack of money. It has a child object for each state: appearing, closed and open.</summary>
public sealed class MoneyBoxController : BoxController
{
    private StdCallbackFunc? m_onOpened;

    /// <summary>The amount of money in the sack.</summary>
    public int count { get; private set; }

    public void Init(int count, StdCallbackFunc? cb)
    {
        (this.count, m_onOpened) = (count, cb);
        Close();
        Object.Find("money_box_1")?.SetActive(true);
        ShowOpen(false);
        DelayCall(AutoOpenSeconds, _ => OpenBox());
    }

    protected override void OnOpened()
    {
        ShowOpen(true);
        m_onOpened?.Invoke();
    }

    private void ShowOpen(bool isOpen)
    {
        Object.Find("money_box_2")?.SetActive(!isOpen);
        Object.Find("money_box_3")?.SetActive(isOpen);
    }
}
