namespace Movra.Game;

/// <summary>Stores the type of the building at a slot. The name of the object is the slot's number.</summary>
public class XBuildingBase : XSmartBehaviour, IClickReceiver
{
    /// <summary>The number of the slot.</summary>
    public string m_idu { get; private set; } = "";

    /// <summary>The type code of the building.</summary>
    public string m_build_id { get; private set; } = "";

    /// <summary>Sets the number of the slot and looks up the type of its building.</summary>
    public void SetIdu(string slotId)
    {
        m_idu = slotId;
        UpdateBuildInfo();
    }

    /// <summary>Sets the type code of the building.</summary>
    public void SetBuildingId(string buildingType) => m_build_id = buildingType;

    /// <summary>Looks up the type of the building again.</summary>
    public void UpdateBuildInfo()
    {
        if (GlobalManager.main_actor == null)
            return;
        if (GlobalManager.main_actor.GetZubCityController().GetBuildByIdu(m_idu) is { } building)
            m_build_id = building.GetString("build_id");
        else
            Log.Error("没用对应的建筑数据");
    }

    public void OnClick() => Log.Info("Click building + " + Object.Name);

    protected override void OnStart()
    {
        SetIdu(Object.Name);
        UIMgr.instance.eventService.SetEventListener("build_complete", this, e =>
        {
            if (e.ps.GetString("idu") == m_idu)
                UpdateBuildInfo();
        });
    }
}
