using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Movra.Generators;

namespace Movra.Code.Tests;

/// <summary>
/// Tests the generated list of child objects that each component's code needs. The packer checks templates against this
/// list.
/// </summary>
public sealed class NeededChildrenTests
{
    [Fact]
    public void Needed_children_are_found_through_helpers_and_base_classes()
    {
        const string code = """
            static class Views
            {
                public static T GetWidget<T>(this SceneObject obj, string path) => obj.Need(path).NeedInChildren<T>();
                public static void Put(this SceneObject obj, string label, object text) => obj.GetWidget<Label>(label).Text = $"{text}";
            }
            abstract class Screen : Component
            {
                protected const string Close = "close";
                protected override void OnStart() => OnTap(Close, Leave);
                protected void OnTap(string name, Action act) => Object.Need(name).SetListener(act);
                protected T xWidget<T>(string name) => Object.GetWidget<T>(name);
                protected void ShowPrice() => Object.Put("price", 1);
            }
            class Shop : Screen
            {
                void Draw()
                {
                    xWidget<XList>(isOpen ? "goods" : "empty").Fill(row => row.Put("name", ""));
                    Object.FindDeep("maybe")?.SetActive(true);
                    xWidget<Label>($"slot{1}");
                    Show("clock");
                    void Show(string name) => Object.Need(name).SetActive(true);
                }
            }
            class Till : Screen
            {
                void Draw() => ShowPrice();
            }
            """;

        var generated = CSharpGeneratorDriver.Create(new ChildrenGenerator())
            .RunGenerators(CSharpCompilation.Create("game", [CSharpSyntaxTree.ParseText(code)]))
            .GetRunResult().GeneratedTrees.Single();

        Assert.Equal(
            [
                "Shop clock  own", "Shop close  own", "Shop empty XList own", "Shop goods XList own",
                "Shop name Label row",
                "Till close  own", "Till price Label own",
            ],
            generated.GetRoot().DescendantNodes().OfType<Microsoft.CodeAnalysis.CSharp.Syntax.AttributeSyntax>()
                .Select(static attribute =>
                    attribute.ArgumentList!.Arguments.Select(static argument => argument.ToString().Trim('"')).ToList())
                .Select(static attribute =>
                    $"{attribute[0]} {attribute[1]} {(attribute[2] == "null" ? "" : attribute[2])} "
                        + $"{(attribute[3] == "true" ? "own" : "row")}"));
    }
}
