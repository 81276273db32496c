-- The templates: what the program calls the things of a study. Texts 1 to 260 are joined with the
-- program's own words, so each one carries the article, preposition or participle that its places
-- ask for. ITEM holds the generic wording, a template its own.

CREATE TABLE MODELE (
 ID_MODELE INTEGER PRIMARY KEY, LIB_MODELE VARCHAR(255) COLLATE NOCASE, DESC_MODELE LONGVARCHAR);
CREATE TABLE ITEM (ID_ITEM INTEGER PRIMARY KEY, LIB_ITEM VARCHAR(255));
CREATE TABLE R_MODELE_ITEM (
 ID_MODELE INTEGER REFERENCES MODELE ON DELETE CASCADE DEFERRABLE INITIALLY DEFERRED,
 ID_ITEM INTEGER, LIB_INSTANCIE VARCHAR(255));

-- Renaming a heading (1, 31, 61, 91) replaces it, letter for letter, in the texts of its block:
-- all of them hold it in lower case.
CREATE TEMP TABLE TEXTES (ID INTEGER PRIMARY KEY, GENERIQUE, ENQUETE);
INSERT INTO TEXTES VALUES
 (1, 'concept A', 'étape'),
 (2, 'concepts A', 'étapes'),
 (3, 'le concept A', 'l''étape'),
 (4, 'du concept A', 'de l''étape'),
 (5, 'un concept A', 'une étape'),
 (6, 'un autre concept A', 'une autre étape'),
 (7, 'ce concept A', 'cette étape'),
 (8, 'nouveau concept A', 'nouvelle étape'),
 (9, 'ces deux concepts A', 'ces deux étapes'),
 (10, 'concept A validé', 'étape validée'),
 (11, 'concept A partiellement validé', 'étape partiellement validée'),
 (12, 'concept A non validé', 'étape non validée'),
 (13, 'concept A trouvé', 'étape trouvée'),
 (14, 'concepts A trouvés', 'étapes trouvées'),
 (15, 'Aucun concept A trouvé', 'Aucune étape trouvée'),
 (16, 'concepts A sélectionnés', 'étapes sélectionnées'),

 (31, 'concept B', 'hypothèse'),
 (32, 'concepts B', 'hypothèses'),
 (33, 'le concept B', 'l''hypothèse'),
 (34, 'du concept B', 'de l''hypothèse'),
 (35, 'un concept B', 'une hypothèse'),
 (36, 'un nouveau concept B', 'une nouvelle hypothèse'),
 (37, 'un autre concept B', 'une autre hypothèse'),
 (38, 'ce concept B', 'cette hypothèse'),
 (39, 'nouveau concept B', 'nouvelle hypothèse'),
 (40, 'concept B prouvé', 'hypothèse prouvée'),
 (41, 'concept B partiellement prouvé', 'hypothèse partiellement prouvée'),
 (42, 'concept B non prouvé', 'hypothèse non prouvée'),
 (43, 'concept B trouvé', 'hypothèse trouvée'),
 (44, 'concepts B trouvés', 'hypothèses trouvées'),
 (45, 'Aucun concept B trouvé', 'Aucune hypothèse trouvée'),
 (46, 'concepts B sélectionnés', 'hypothèses sélectionnées'),

 (61, 'concept C', 'argument'),
 (62, 'concepts C', 'arguments'),
 (63, 'le concept C', 'l''argument'),
 (64, 'du concept C', 'de l''argument'),
 (65, 'un concept C', 'un argument'),
 (66, 'un nouveau concept C', 'un nouvel argument'),
 (67, 'un autre concept C', 'un autre argument'),
 (68, 'ce concept C', 'cet argument'),
 (69, 'nouveau concept C', 'nouvel argument'),
 (70, 'concept C trouvé', 'argument trouvé'),
 (71, 'concepts C trouvés', 'arguments trouvés'),
 (72, 'Aucun concept C trouvé', 'Aucun argument trouvé'),
 (73, 'concepts C sélectionnés', 'arguments sélectionnés'),

 (91, 'concept D', 'contre-argument'),
 (92, 'concepts D', 'contre-arguments'),
 (93, 'le concept D', 'le contre-argument'),
 (94, 'du concept D', 'du contre-argument'),
 (95, 'un concept D', 'un contre-argument'),
 (96, 'un nouveau concept D', 'un nouveau contre-argument'),
 (97, 'un autre concept D', 'un autre contre-argument'),
 (98, 'ce concept D', 'ce contre-argument'),
 (99, 'nouveau concept D', 'nouveau contre-argument'),
 (100, 'concept D trouvé', 'contre-argument trouvé'),
 (101, 'concepts D trouvés', 'contre-arguments trouvés'),
 (102, 'Aucun concept D trouvé', 'Aucun contre-argument trouvé'),
 (103, 'concepts D sélectionnés', 'contre-arguments sélectionnés'),
 (104, 'concepts D propres', 'contre-arguments propres');

-- Witnesses, exhibits, proofs and actors have no heading to rename.
CREATE TEMP TABLE COMMUNS (ID INTEGER PRIMARY KEY, TEXTE);
INSERT INTO COMMUNS VALUES
 (121, 'témoin'),
 (122, 'témoins'),
 (123, 'un témoin'),
 (124, 'du témoin'),
 (125, 'le témoin'),
 (126, 'un autre témoin'),
 (127, 'ce témoin'),
 (128, 'témoins sélectionnés'),
 (129, 'au témoin'),
 (130, 'des témoins'),
 (131, 'témoins liés'),
 (132, 'des preuves relatives'),

 (151, 'témoignage'),
 (152, 'témoignages'),
 (153, 'un autre témoignage'),
 (154, 'le témoignage'),
 (155, 'un témoignage'),
 (156, 'du témoignage'),

 (181, 'pièce'),
 (182, 'pièces'),
 (183, 'une pièce'),
 (184, 'de la pièce'),
 (185, 'la pièce'),
 (186, 'une autre pièce'),
 (187, 'cette pièce'),
 (188, 'pièces sélectionnées'),
 (189, 'à la pièce'),
 (190, 'des pièces'),
 (191, 'pièces liées'),

 (211, 'caractéristique'),
 (212, 'caractéristiques'),
 (213, 'une autre caractéristique'),
 (214, 'la caractéristique'),
 (215, 'une caractéristique'),
 (216, 'de la caractéristique'),
 -- "Le témoin … est / La pièce … est [231]. … vouloir le détruire": a masculine noun suits both.
 (231, 'un élément de preuve dans au moins une étude'),
 (232, 'preuves'),

 (251, 'Acteur'),
 (252, 'acteurs'),
 (253, 'l''acteur'),
 (254, 'de l''acteur'),
 (255, 'un acteur'),
 (256, 'acteurs sélectionnés');
INSERT INTO TEXTES SELECT ID, TEXTE, TEXTE FROM COMMUNS;

-- Numbers without a use yet. An empty text would count as not translated.
WITH RECURSIVE NUMEROS (N) AS (VALUES (1) UNION ALL SELECT N + 1 FROM NUMEROS WHERE N < 260)
INSERT INTO TEXTES SELECT N, '(réservé)', '(réservé)' FROM NUMEROS WHERE N NOT IN (SELECT ID FROM TEXTES);

INSERT INTO ITEM SELECT ID, GENERIQUE FROM TEXTES ORDER BY ID;
INSERT INTO MODELE VALUES
 (1, 'Enquête', 'Les mots d''une enquête : étapes, hypothèses, arguments et contre-arguments.');
INSERT INTO R_MODELE_ITEM SELECT 1, ID, ENQUETE FROM TEXTES ORDER BY ID;
