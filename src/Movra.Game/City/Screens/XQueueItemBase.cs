namespace Movra.Game;

/// <summary>A cell of the main screen's list of running work.</summary>
public abstract class XQueueItemBase : XUIBehaviour
{
    public enum QueueItemType
    {
        None = 0,
        Building = 1,
        Tech = 2,
        None_AlreadyShow_Building = 100,
        None_AlreadyShow_Tech = 101,
    }

    /// <summary>What the cell shows; setting it draws the cell anew.</summary>
    [NotInTemplate]
    public JsonTree? data
    {
        get;
        set
        {
            field = value;
            ShowUI();
        }
    }

    public abstract void ShowUI();

    protected void ShowIdle(string key)
    {
        xSubObject("Btn_Queue_Cell")?.SetActive(false);
        xSubObject("time")?.SetActive(false);
        xLabel("name").SetTextKey(key);
    }
}
