namespace Movra.Game;

/// <summary>The units that stand in a cell, and the unit that has reserved the cell.</summary>
public sealed class GridInfo
{
    private readonly List<GridMasterInfo> m_standingList = [];

    /// <summary>The unit that has reserved the cell.</summary>
    public SceneObject? moving_in_master { get; internal set; }

    /// <summary>The unit that stands in the cell. If there are several, the first to arrive.</summary>
    public SceneObject? standing_master => m_standingList.Count == 0 ? null : m_standingList[0].unit;

    /// <summary>Whether a unit may enter the cell: no other unit has reserved it or stays in it.</summary>
    public bool CanComeIn(SceneObject unit) =>
        (moving_in_master == null || moving_in_master == unit)
        && m_standingList.TrueForAll(entry => entry.isLeaving || ReferenceEquals(entry.unit, unit));

    public bool HaveStandMaster(bool includingLeaving) =>
        m_standingList.Exists(entry => entry.unit != null && (includingLeaving || !entry.isLeaving));

    public bool HaveStandMaster(SceneObject unit) => IndexOf(unit) >= 0;

    internal void Add(SceneObject unit)
    {
        if (!HaveStandMaster(unit))
            m_standingList.Add(new GridMasterInfo(unit, false));
    }

    internal void Remove(SceneObject unit)
    {
        if (IndexOf(unit) is var index and >= 0)
            m_standingList.RemoveAt(index);
    }

    internal void MarkLeaving(SceneObject unit)
    {
        if (IndexOf(unit) is var index and >= 0)
            m_standingList[index] = new GridMasterInfo(unit, true);
    }

    internal void Reset()
    {
        moving_in_master = null;
        m_standingList.Clear();
    }

    private int IndexOf(SceneObject unit) => m_standingList.FindIndex(entry => ReferenceEquals(entry.unit, unit));
}
