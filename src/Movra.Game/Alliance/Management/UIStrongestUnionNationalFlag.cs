namespace Movra.Game;

/// <summary>Sets, changes or removes the national flag of the alliance or the lord.</summary>
public class UIStrongestUnionNationalFlag : XUnionUI
{
    public const int UnionFlag = 1, LordFlag = 2;

    private int m_type;
    private string m_selected = "";

    private string country_code => Store.GetString(m_type == UnionFlag ? "group.country_code" : "lord.country_code");

    private XList Flags => xWidget<XList>("xlist");

    public static void Show(int type) => Open("StrongestUnionNationalFlagUI", "type", type);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_type = e.ps.GetInt("type");
        xLabel("title").SetTextKey(m_type == UnionFlag ? "lord_function_flag" : "settle_your_flag");
        UpdateUI();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Listen("OnRemoveGroup", () =>
        {
            if (m_type == UnionFlag)
                CloseUI();
        });
        SetText("label_flag", NameValue("word_flag", ""));
        OnTap("btn_confirm", () =>
        {
            var (code, takeoff) = m_selected == country_code ? ("", "1") : (m_selected, "");
            if (m_type == UnionFlag)
                Union.ReqSetCoountryCode(code, takeoff, OnFlagSet);
            else if (m_type == LordFlag)
                Player.GetZubCityController().ReqSetPersonCountryCode(code, takeoff, OnFlagSet);
        });
    }

    private void OnFlagSet(JsonTree reply)
    {
        UpdateUI();
        ShowMessage("msg_flag_setting_suc");
    }

    private void UpdateUI()
    {
        SetActive("label_none", country_code == "");
        SetActive("setting", country_code != "");
        SetFlag(Object, "setting/icon", country_code);
        // Puts the current flag first, followed by the flag of the player's country.
        var codes = (ConfigManager.GetConfig("national_flag") ?? JsonTree.Empty).Values.OfType<string>()
            .OrderBy(code => code == country_code ? 0 : code == Store.GetString("countryCode") ? 1 : 2).ToList();
        Flags.Refill(codes, (cell, code) =>
        {
            cell.Name = code;
            SetFlag(cell, "icon", code);
            cell.SetText("name", code);
            cell.SetActive("set", code == country_code);
            cell.SetListener(() => Select(code));
        });
        Select(country_code);
        xWidget<ScrollView>("scroll").ResetPosition();
    }

    private void Select(string code)
    {
        m_selected = code;
        foreach (var cell in Flags)
            cell.Object.SetActive("border", cell.Object.Name == code);
        SetActive("btn_confirm", code != "");
        SetActive("other_btns/Label", code == "");
        var button = FindWidget<Button>("btn_confirm");
        button.SetButtonSpriteName(code == country_code ? "btn_chengse" : "btn_lvse");
        button.SetTextKey(
            code == country_code ? "word_takeoff_equ" : country_code == "" ? "SetUp_tips7" : "word_change");
    }
}
