/*
 * Checks that the shapes of the mesh builder have no holes and that their triangles and normals
 * face outwards. AddShape builds one shape under a turned and shifted matrix, once plain and once
 * mirrored, and the test compares the volume enclosed by its triangles with the expected one.
 */
using System.Numerics;
using Movra.Engine.Drawing;

namespace Movra.Engine.Tests.Drawing;

public class MeshBuilderTests
{
    [Theory]
    [InlineData("box", 24)]
    [InlineData("stump", 14)]
    [InlineData("prism", 12)]
    [InlineData("cylinder", 18.44)]
    [InlineData("sphere", 12.4)]
    [InlineData("board", 24)]
    public void Shapes_are_closed_and_face_outwards(string shape, float volume)
    {
        // Mirroring reverses the winding of triangles. The builder has to make up for it, or the
        // volume would come out negative.
        foreach (var scaleX in new[] { 1, -1 })
        {
            var builder = new MeshBuilder
            {
                Matrix = Matrix4x4.CreateScale(scaleX, 1, 1) * Matrix4x4.CreateFromYawPitchRoll(1, 2, 3)
                    * Matrix4x4.CreateTranslation(5, 6, 7),
            };
            AddShape(builder, shape);
            var mesh = builder.ToMesh();

            var actualVolume = 0f;
            for (var i = 0; i < mesh.Triangles.Length; i += 3)
            {
                var (a, b, c) =
                    (mesh.Vertices[mesh.Triangles[i]], mesh.Vertices[mesh.Triangles[i + 1]],
                        mesh.Vertices[mesh.Triangles[i + 2]]);
                // Adds the signed volume of the tetrahedron between the triangle and the origin.
                // The sum is the volume of the shape only if the surface is closed; as the shape
                // lies away from the origin, a missing face changes it.
                actualVolume += Vector3.Dot(a.Position, Vector3.Cross(b.Position, c.Position)) / 6;
                var faceNormal = Vector3.Cross(b.Position - a.Position, c.Position - a.Position);
                // The small negative limit lets triangles without area pass, whose face normal is
                // zero.
                Assert.True(Vector3.Dot(faceNormal, a.Normal) > -1e-3f, "a normal points inwards");
            }
            Assert.Equal(volume, actualVolume, volume * 0.01f);
        }
    }

    private static void AddShape(MeshBuilder builder, string shape)
    {
        var size = new Vector3(2, 3, 4);
        switch (shape)
        {
            case "box":
                builder.AddBox(size, Vector2.One);
                break;
            case "stump":
                builder.AddBox(size, new Vector2(0.5f, 0.5f));
                break;
            case "prism":
                builder.AddPrism(size);
                break;
            case "cylinder":
                // The points are radius and height. The volume is π * 1² * 3 + π * 1.2² * 2, about
                // 18.47, and slightly less with 64 flat sides.
                builder.AddLathe([new(0, 0), new(1, 0), new(1, 3), new(1.2f, 3), new(1.2f, 5), new(0, 5)], 64);
                break;
            case "sphere":
                builder.AddSphere(size, 32);
                break;
            default:
                builder.AddExtrusion([new(-1, 0), new(-1, 3), new(1, 3), new(1, 0)], 4);
                break;
        }
    }
}
